import { Share } from "react-native";
import { blockRestartUntilReturn } from "./lifecycle/restart-block";

/** Offers a text to other apps. Fails if sharing is impossible, but not if the user cancels. */
export async function shareText(title: string, text: string): Promise<void> {
  blockRestartUntilReturn();
  try {
    // Android has no separate field for a URL, so a link is sent as the message.
    await Share.share({ title, message: text }, { dialogTitle: title });
  } catch (error) {
    if ((error as Error).name !== "AbortError") throw error;
  }
}
