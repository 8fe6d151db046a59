import { Linking } from "react-native";

/** Opens the phone's settings for this app, where someone can allow what was refused. */
export const openAppSettings = (): void => void Linking.openSettings().catch(() => undefined);
