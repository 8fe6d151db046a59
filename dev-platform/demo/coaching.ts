import { permissionsOf } from "../coaching";
import { companiesOf } from "../companies";
import { conversationWith, messagesOf, sendMessage } from "../messages";
import { notificationsOf, notify } from "../notify";
import { bankDetailsOf, billsOf } from "../resources/bills";
import { appointmentsOf } from "../resources/sessions";
import type { Store } from "../store";
import { COMPANY_ID } from "./accounts";
import { dayBefore, hoursAgo, momentBefore } from "./calendar";

const CHAT = [
  [70, "client", "Hi Sara, the new program feels great. My legs don't agree."],
  [69, "coach", "That passes after the first week. Sleep well and keep the protein up!"],
  [28, "client", "Can we move Thursday's session to the evening?"],
  [27, "coach", "Of course. I've changed the appointment, please check your calendar."],
  [3, "coach", "How was today's workout?"],
] as const;

const CLIENT_NOTIFICATIONS = [
  ["workout_assigned", "New workout", "Sara has added a day to your program."],
  ["plan_updated", "Meal plan changed", "Your dinners for the weekend are new."],
  ["supplement_assigned", "Supplements", "Creatine is now part of your plan."],
  ["appointment_confirmed", "Appointment confirmed", "Your session this week is confirmed."],
  ["food_log_reviewed", "Food log reviewed", "Sara has looked at yesterday's meals."],
  ["client_steps_goal_updated", "New steps goal", "9,000 steps a day."],
  ["permissions_updated", "Permissions", "You can now swap exercises yourself."],
  ["company_offer", "Northlight", "A free class on Saturday."],
] as const;

/** Days until then, hour, minutes, kind and status. */
const APPOINTMENTS = [
  ["next", 2, 17, 60, "online", "scheduled"],
  ["gym", 9, 18, 90, "in_person", "scheduled"],
  ["wish", 12, 8, 30, "follow_up", "pending"],
  ["dropped", 14, 17, 60, "online", "cancelled"],
  ["talk", 16, 12, 30, "consultation", "scheduled"],
  ["later", 23, 17, 60, "online", "scheduled"],
  ["latest", 30, 17, 60, "online", "scheduled"],
  ["last", -12, 17, 60, "online", "completed"],
] as const;

/** Name, status, amount, title and the days until it is due. A reported one is open for the coach. */
const BILLS = [
  ["open", "open", 120, "Coaching, one month", 10],
  ["reported", "open", 45.5, "Body measurement and advice", 3],
  ["overdue", "overdue", 60, "Extra session in the gym", -8],
  ["paid", "paid", 120, "Coaching, one month", -20],
  ["refunded", "refunded", 35, "Cancelled session", -32],
  ["void", "void", 120, "Coaching, one month", -50],
  ["uncollectible", "uncollectible", 20, "Recipe booklet", -80],
  ["draft", "draft", 120, "Coaching, one month", 40],
] as const;

const COACH_NOTIFICATIONS = [
  ["client_workout_logged", "Jonas has trained", "Day 2, 58 minutes."],
  ["client_measurement_added", "New weight", "Jonas has logged 82.4 kg."],
  ["appointment_rescheduled", "Appointment moved", "Jonas asks for another time."],
  ["exercise_swap", "Exercise swapped", "Jonas has replaced the lunges."],
] as const;

/** Everything between Jonas, his coach and her company. */
export function fillCoaching(store: Store): void {
  const [clientId, coachId] = ["user-jonas", "user-sara"];
  companiesOf(store).put({
    id: COMPANY_ID,
    name: "Northlight Training",
    logoUrl: null,
    accentColor: "#1f6feb",
  });
  permissionsOf(store).put({
    id: clientId,
    canSwapExercise: true,
    canLogExtraFood: true,
    canUseAiFoodLog: true,
    canEditFoodPlan: false,
    canLogWorkout: true,
  });

  const conversation = conversationWith(store, clientId, coachId);
  for (const [hours, sender, content] of CHAT) {
    const [senderId, name] = sender === "client" ? [clientId, "Jonas Keller"] : [coachId, "Sara Lindt"];
    const { id } = sendMessage(store, conversation, senderId, { content, createdAt: hoursAgo(hours) }, name);
    const isRead = hours > 3;
    messagesOf(store).update(id, {
      deliveredAt: hoursAgo(hours),
      readAt: isRead ? hoursAgo(hours - 1) : null,
    });
  }
  for (const { id, createdAt } of notificationsOf(store).all())
    notificationsOf(store).update(id, { isRead: createdAt < hoursAgo(4) });

  for (const [people, list] of [
    [clientId, CLIENT_NOTIFICATIONS],
    [coachId, COACH_NOTIFICATIONS],
  ] as const) {
    for (const [index, [type, title, body]] of list.entries()) {
      notify(store, people, {
        id: `notification-${people}-${index}`,
        type,
        title,
        body,
        createdAt: hoursAgo(2 + index * 19),
        isRead: index > 2,
      });
    }
  }

  for (const [name, days, hour, duration, sessionType, status] of APPOINTMENTS) {
    const scheduledAt = momentBefore(-days, hour);
    appointmentsOf(store).put({
      id: `appointment-${name}`,
      coachId,
      clientId,
      scheduledAt,
      duration,
      sessionType,
      status,
    });
  }

  bankDetailsOf(store).put({
    id: coachId,
    accountHolder: "Sara Lindt",
    iban: "DE02120300000000202051",
    bic: "BYLADEM1001",
    bankName: "Demo Bank",
  });
  for (const [index, [name, status, amount, title, days]] of BILLS.entries()) {
    const issuedAt = momentBefore(14 - days, 9);
    billsOf(store).put({
      id: `bill-${name}`,
      clientId,
      issuerId: coachId,
      amount,
      currency: "eur",
      title,
      dueDate: dayBefore(-days),
      status,
      number: `2026-${String(48 - index).padStart(4, "0")}`,
      clientReportedPaidAt: name === "paid" || name === "reported" ? momentBefore(5 - days, 10) : null,
      issuedAt,
      createdAt: issuedAt,
    });
  }
  notify(store, clientId, {
    id: "notification-bill",
    type: "client_bill_created",
    title: "New bill",
    body: "Coaching, one month",
    relatedId: "bill-open",
    createdAt: hoursAgo(96),
  });
}
