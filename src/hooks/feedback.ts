import { feedback } from "@/data/server/endpoints/feedback";
import { useWrite, type WriteOptions } from "./core/write";

/** What a person tells about the app, also a report of a conversation. */
export const useSubmitFeedback = (options?: WriteOptions<object>) =>
  useWrite({ write: (report: object) => feedback.submit(report) }, options);
