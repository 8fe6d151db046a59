export function restartProcess(): boolean {
  window.location.reload();
  return true;
}

export const reloadScript = async (): Promise<void> => undefined;
