export function LoginBrandHeader() {
  return (
    <header className="flex flex-col items-center gap-2">
      <img src="./quorvane_logo.svg" alt="" className="size-11" draggable={false} />
      <h1 className="text-xl font-semibold tracking-wide">Quorvane</h1>
    </header>
  );
}
