import type { RepairResult, Table } from "./table";

// In a browser all tables share one file, which the browser looks after.

export const isCorrupted = (_error: unknown): boolean => false;

export const repairTable = (_table: Table, _tell?: (result: RepairResult) => void): void => undefined;
