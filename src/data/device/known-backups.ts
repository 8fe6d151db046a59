import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

// The backups on the server that contain nothing new for this phone, identified by their salts.

const KEY = "korvane.backupSalts.";
const KEPT = 20;

const saltsOf = (owner: string): string[] => (readDeviceItem(KEY + owner) ?? "").split(" ");

export const isBackupKnown = (owner: string, salt: string): boolean => saltsOf(owner).includes(salt);

export const rememberBackup = (owner: string, salt: string): void =>
  void writeDeviceItem(KEY + owner, [salt, ...saltsOf(owner)].slice(0, KEPT).join(" "));

/** Forgets them, for a phone that no longer holds the data. */
export const forgetBackups = (owner: string): void => void writeDeviceItem(KEY + owner, null);
