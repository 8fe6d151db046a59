import { availabilityOf } from "../resources/availability";
import { type Appointment, appointmentsOf } from "../resources/sessions";
import type { Store } from "../store";
import { dateBefore, momentBefore, variation } from "./calendar";

const COACH = "user-sara";

/** The range of her calendar, in days from today. Today and tomorrow already have appointments with clients. */
const [FIRST, LAST] = [-24, 33];
const CLIENTS = ["amelie", "karim", "petra", "luis", "hanna", "theo", "mara", "oskar"];
type Time = readonly [hour: number, minute: number, duration: number];

const TYPES = ["online", "in_person", "consultation", "follow_up"] as const;
const TIMES: readonly Time[] = [
  [8, 30, 60],
  [10, 0, 45],
  [14, 0, 60],
  [15, 30, 30],
];
/** More appointments than the day's markers can show. */
const BUSIEST: readonly Time[] = [...TIMES, [9, 30, 30], [11, 15, 90], [16, 15, 30], [19, 0, 60]];

const isWeekend = (day: number) => dateBefore(-day).getDay() % 6 === 0;

const HOURS = {
  monday: ["08:00-12:00", "13:30-18:00"],
  tuesday: ["08:00-12:00", "13:30-18:00"],
  wednesday: ["09:00-13:00"],
  thursday: ["08:00-12:00", "13:30-17:00", "18:00-20:00"],
  friday: ["08:00-14:30"],
  saturday: [],
  sunday: [],
};

/** The calendar of Jonas's coach: her hours, and what she has done and will do with her other clients. */
export function fillSchedule(store: Store): void {
  availabilityOf(store).put({
    id: COACH,
    schedule: Object.entries(HOURS).map(([day, timeSlots]) => ({
      day: day as keyof typeof HOURS,
      timeSlots,
    })),
  });

  const { chance, pick } = variation(35);
  const statusOn = (day: number): Appointment["status"] => {
    if (chance(0.12)) return "cancelled";
    if (day < 0) return "completed";
    return chance(0.2) ? "pending" : "scheduled";
  };
  const book = (day: number, [hour, minute, duration]: Time, clientId: string) =>
    appointmentsOf(store).put({
      id: `appointment-day-${day}-${hour}`,
      coachId: COACH,
      clientId,
      scheduledAt: momentBefore(-day, hour, minute),
      duration,
      sessionType: pick(TYPES),
      status: statusOn(day),
    });

  let isBusiest = true;
  for (let day = FIRST; day <= LAST; day++) {
    if (isWeekend(day) || day === 0 || day === 1) continue;
    const times = day > 1 && isBusiest ? BUSIEST : TIMES.filter(() => chance(0.27));
    if (day > 1) isBusiest = false;
    for (const time of times) book(day, time, `client-${pick(CLIENTS)}`);
  }
  // He has left since.
  book(6, [7, 0, 45], "client-ruben");
}
