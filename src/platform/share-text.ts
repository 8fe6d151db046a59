import { Share } from "react-native";
import { holdUntilReturn } from "./in-use";

/** Offers a text to other apps. It fails where nothing can be shared, not when somebody thinks better of it. */
export async function shareText(title: string, text: string): Promise<void> {
  holdUntilReturn();
  try {
    // Android takes no address beside the message, so a link is the message.
    await Share.share({ title, message: text }, { dialogTitle: title });
  } catch (error) {
    if ((error as Error).name !== "AbortError") throw error;
  }
}
