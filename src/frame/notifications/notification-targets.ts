import type { NotificationAction } from "@/data/server/push";
import type { InboxNotification } from "@/domain/records";

export type NotificationTarget = Partial<NotificationAction> & { url: string; billId?: string | null };

/** Here stand a client's appointments, bills and offers; the tab itself begins with the client's progress. */
const SETTINGS = "/more?view=settings";
const APPOINTMENTS = `${SETTINGS}&part=coach`;

/** Where a notification leads: the client's path, and the screen of a staff workspace. */
const TARGETS: Readonly<Record<string, { client?: string; staff?: string }>> = {
  message_received: { client: "/messages", staff: "messages" },
  meal_assigned: { client: "/nutrition" },
  plan_created: { client: "/nutrition" },
  plan_updated: { client: "/nutrition" },
  food_log_reviewed: { client: "/nutrition" },
  supplement_assigned: { client: "/nutrition" },
  workout_assigned: { client: "/train" },
  program_created: { client: "/train" },
  program_updated: { client: "/train" },
  exercise_swap: { client: "/train", staff: "clients" },
  permissions_updated: { client: "/more" },
  appointment_scheduled: { client: APPOINTMENTS },
  appointment_rescheduled: { client: APPOINTMENTS, staff: "appointments" },
  appointment_confirmed: { client: APPOINTMENTS, staff: "appointments" },
  appointment_cancelled: { client: APPOINTMENTS, staff: "appointments" },
  appointment_completed: { client: APPOINTMENTS },
  appointment_requested: { staff: "appointments" },
  company_offer: { client: SETTINGS },
  client_profile_updated: { client: SETTINGS },
  client_nutrition_goals_updated: { client: "/nutrition" },
  client_measurement_added: { client: "/more" },
  client_photo_added: { client: "/more" },
  client_workout_logged: { client: "/train" },
  client_coach_changed: { staff: "clients" },
  client_bill_created: { client: SETTINGS },
  client_bill_reminder: { client: SETTINGS },
  invite_registered: { staff: "clients" },
  invite_pending: { staff: "leads" },
  invite_approved: { staff: "clients" },
  food_log_pending_review: { staff: "clients" },
  bill_client_reported_paid: { staff: "payments" },
};

const BILLS = ["client_bill_created", "client_bill_reminder"];

/** What `relatedId` names on a staff screen. */
const NAMED_BY: Readonly<Record<string, string>> = {
  message_received: "conversation",
  client_coach_changed: "client",
};

export function notificationTargetFor({ type = "", relatedId }: InboxNotification): NotificationTarget {
  const url = TARGETS[type]?.client ?? "/day";
  const related = relatedId || null;
  return {
    url,
    conversationId: type === "message_received" ? related : null,
    billId: BILLS.includes(type) ? related : null,
  };
}

export function staffNotificationTargetFor({ type = "", relatedId }: InboxNotification): {
  screen: string;
  params: Record<string, string>;
} {
  const about = NAMED_BY[type];
  return {
    screen: TARGETS[type]?.staff ?? "dashboard",
    params: about && relatedId ? { [about]: relatedId } : {},
  };
}
