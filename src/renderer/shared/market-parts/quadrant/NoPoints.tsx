/** In the middle of a chart without any point. */
export const NoPoints = ({ text }: { text: string }) => (
  <p className="pointer-events-none absolute inset-0 flex items-center justify-center text-muted-foreground">
    {text}
  </p>
);
