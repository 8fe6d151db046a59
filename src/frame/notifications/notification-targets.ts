import type { NotificationAction } from "@/data/server/push";

export interface InboxNotification {
  id?: string;
  type?: string;
  title?: string | null;
  body?: string | null;
  message?: string | null;
  relatedId?: string | null;
  isRead?: boolean;
  readAt?: string | null;
  createdAt?: string;
}

export type NotificationTarget = Partial<NotificationAction> & { url: string; billId?: string | null };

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
  appointment_scheduled: { client: "/more" },
  appointment_rescheduled: { client: "/more", staff: "appointments" },
  appointment_confirmed: { client: "/more", staff: "appointments" },
  appointment_cancelled: { client: "/more", staff: "appointments" },
  appointment_completed: { client: "/more" },
  appointment_requested: { staff: "appointments" },
  company_offer: { client: "/more" },
  client_profile_updated: { client: "/more" },
  client_nutrition_goals_updated: { client: "/nutrition" },
  client_measurement_added: { client: "/more" },
  client_photo_added: { client: "/more" },
  client_workout_logged: { client: "/train" },
  client_bill_created: { client: "/more" },
  client_bill_reminder: { client: "/more" },
  invite_registered: { staff: "clients" },
  invite_pending: { staff: "clients" },
  invite_approved: { staff: "clients" },
  food_log_pending_review: { staff: "clients" },
  bill_client_reported_paid: { staff: "payments" },
};

const BILLS = ["client_bill_created", "client_bill_reminder"];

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
  const isMessage = type === "message_received" && relatedId;
  return {
    screen: TARGETS[type]?.staff ?? "dashboard",
    params: isMessage ? { conversation: relatedId } : {},
  };
}
