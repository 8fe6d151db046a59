import { conversationWith, messagesOf } from "../messages";
import type { Store } from "../store";
import { COMPANY_ID } from "./accounts";
import { hoursAgo } from "./calendar";

const FROM_THE_GYM = [
  [120, "user-daniel", "Welcome to Northlight! The gym is open from 6 to 22, on Sundays from 8."],
  [119, "user-jonas", "Thanks! Is there parking behind the house?"],
  [118, "user-daniel", "Yes, two hours are free for members."],
] as const;

const EVERYDAY = [
  "Morning! Slept seven hours, feeling good.",
  "Great. Keep the squats at 60 kg today.",
  "تمام، شكرًا لك!",
  "كيف كان التمرين اليوم؟",
  "Done. The last set was hard, I needed a long rest before it and my left knee felt a bit stiff afterwards.",
  "Then we take five kilos off next time, and you warm up for longer. No rush.",
  "12 × 3 كانت ممتازة",
];

const LONG_THREAD = 1000;

/** A gym's thread, and one that is as long as a year of coaching makes it. */
export function fillChats(store: Store): void {
  const messages = messagesOf(store);
  const write = (conversationId: string, index: number, senderId: string, content: string, hours: number) =>
    messages.put({
      id: `${conversationId}-${index}`,
      conversationId,
      senderId,
      content,
      type: "text",
      createdAt: hoursAgo(hours),
      deliveredAt: hoursAgo(hours),
      readAt: hoursAgo(hours),
    });

  const gym = conversationWith(store, "user-jonas", "user-daniel", COMPANY_ID);
  for (const [index, [hours, senderId, content]] of FROM_THE_GYM.entries())
    write(gym.id, index, senderId, content, hours);

  const long = conversationWith(store, "user-tom", "user-daniel");
  for (let index = 0; index < LONG_THREAD; index++) {
    const senderId = index % 2 === 0 ? "user-tom" : "user-daniel";
    const content = `${EVERYDAY[index % EVERYDAY.length]}`;
    write(long.id, index, senderId, content, (LONG_THREAD - index) * 8);
  }
}
