type CloseRequestListener = () => void;

const closeRequestListeners = new Set<CloseRequestListener>();

export function onCloseRequest(listener: CloseRequestListener): () => void {
  closeRequestListeners.add(listener);
  return () => void closeRequestListeners.delete(listener);
}

/** Asks the user whether the app is to quit; for the window's own close button. */
export function requestWindowCloseConfirmation() {
  for (const listener of closeRequestListeners) listener();
}
