import { conversationWith, messagesOf } from "../messages";
import type { Store } from "../store";
import { COMPANY_ID } from "./accounts";
import { hoursAgo } from "./calendar";

const FROM_THE_GYM = [
  [5760, "user-daniel", "Welcome to Northlight! The gym is open from 6 to 22, on Sundays from 8."],
  [5759, "user-jonas", "Thanks! Is there parking behind the house?"],
  [5758, "user-daniel", "Yes, two hours are free for members."],
] as const;

/** Older messages between Jonas and Sara: days ago, sender, text. */
const FROM_THE_FIRST_MONTHS = [
  [
    96,
    "user-sara",
    "Your second block is ready: the same lifts, a little heavier. Film your first deadlifts for me.",
  ],
  [95, "user-jonas", "Done, the film is on its way. The last two reps were slow."],
  [95, "user-sara", "They look good. The bar can be nearer to your legs; stay at that weight for a week."],
  [61, "user-jonas", "81 kg this morning! The bigger breakfast works."],
  [61, "user-sara", "Well done. We leave the meal plan as it is until the end of the month."],
  [33, "user-jonas", "I'm travelling next week and only have a hotel gym."],
  [33, "user-sara", "Then train twice with dumbbells and walk a lot. The program waits for you."],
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

/** A gym's thread, the older messages of one with a coach, and a very long thread. */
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

  const coaching = conversationWith(store, "user-jonas", "user-sara");
  for (const [index, [days, senderId, content]] of FROM_THE_FIRST_MONTHS.entries())
    write(coaching.id, index, senderId, content, days * 24 - index);

  const long = conversationWith(store, "user-tom", "user-daniel");
  for (let index = 0; index < LONG_THREAD; index++) {
    const senderId = index % 2 === 0 ? "user-tom" : "user-daniel";
    const content = `${EVERYDAY[index % EVERYDAY.length]}`;
    write(long.id, index, senderId, content, (LONG_THREAD - index) * 8);
  }
}
