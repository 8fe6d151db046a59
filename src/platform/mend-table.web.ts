import type { Mended, Table } from "./table";

// In a browser all tables share one file, which the browser looks after.

export const isDamaged = (_error: unknown): boolean => false;

export const mendTable = (_table: Table, _tell?: (mended: Mended) => void): void => undefined;
