/** Keeps a drag from pressing what it began on. The phone sees to that itself. */
export function ignorePressOfDrag(): void {}
