import { queryKeys } from "@/data/server/query-keys";
import type { InboxNotification } from "@/domain/records";
import type { KeyPattern } from "@/sync/cache/key-match";
import { REFRESH } from "@/sync/cache/refresh";

interface Kind {
  /** The path that a tap opens for a client; the Day tab by default. */
  client?: string;
  /** The workspace screen that it opens for staff, by its id; the dashboard by default. */
  staff?: string;
  /** The kind of record that `relatedId` refers to, and that is opened there. */
  opens?: "conversation" | "bill" | "client";
  /** Queries to invalidate when the notification arrives: somebody else has changed their data. */
  changed: readonly KeyPattern[];
}

/** Contains a client's appointments, bills and offers; the tab itself begins with the client's progress. */
const SETTINGS = "/more?view=settings";
const APPOINTMENTS = `${SETTINGS}&part=coach`;

const PLANS = [...REFRESH.plans, ...REFRESH.meals];
const RECORD = [...REFRESH.body, ...REFRESH.meals, ...REFRESH.workouts, ["coach"]];
const STAFF_LISTS = [["coach"], ["company"]];

/** All that the app has to know of each kind of notification, by the `type` that the server sends. */
export const KINDS = {
  message_received: {
    client: "/messages",
    staff: "messages",
    opens: "conversation",
    changed: [["messages"], queryKeys.coachDashboardMessages],
  },

  meal_assigned: { client: "/nutrition", changed: PLANS },
  plan_created: { client: "/nutrition", changed: PLANS },
  plan_updated: { client: "/nutrition", changed: PLANS },
  supplement_assigned: { client: "/nutrition", changed: PLANS },
  food_log_reviewed: { client: "/nutrition", changed: [...PLANS, ["coach"]] },
  food_log_pending_review: { staff: "clients", changed: [...PLANS, ["coach"]] },

  workout_assigned: { client: "/train", changed: REFRESH.training },
  program_created: { client: "/train", changed: REFRESH.training },
  program_updated: { client: "/train", changed: REFRESH.training },
  exercise_swap: { client: "/train", staff: "clients", changed: REFRESH.training },

  appointment_requested: { staff: "appointments", changed: REFRESH.sessions },
  appointment_scheduled: { client: APPOINTMENTS, changed: REFRESH.sessions },
  appointment_rescheduled: { client: APPOINTMENTS, staff: "appointments", changed: REFRESH.sessions },
  appointment_confirmed: { client: APPOINTMENTS, staff: "appointments", changed: REFRESH.sessions },
  appointment_cancelled: { client: APPOINTMENTS, staff: "appointments", changed: REFRESH.sessions },
  appointment_completed: { client: APPOINTMENTS, changed: REFRESH.sessions },

  permissions_updated: { client: "/more", changed: [["users"]] },
  client_profile_updated: { client: SETTINGS, changed: [["users"], ...RECORD] },
  client_status_updated: { changed: RECORD },
  client_follow_up_updated: { changed: RECORD },
  client_steps_goal_updated: { changed: RECORD },
  client_nutrition_goals_updated: { client: "/nutrition", changed: RECORD },
  client_measurement_added: { client: "/more", changed: RECORD },
  client_photo_added: { client: "/more", changed: RECORD },
  client_workout_logged: { client: "/train", changed: RECORD },
  client_day_log_updated: { changed: RECORD },
  client_coach_note: { changed: REFRESH.everything },
  client_coach_changed: { staff: "clients", opens: "client", changed: REFRESH.everything },
  client_coach_removed: { changed: REFRESH.everything },

  client_bill_created: { client: SETTINGS, opens: "bill", changed: [["billing"]] },
  client_bill_reminder: { client: SETTINGS, opens: "bill", changed: [["billing"]] },
  bill_client_reported_paid: { staff: "payments", changed: [["billing"], ["coach"]] },

  invite_pending: { staff: "leads", changed: STAFF_LISTS },
  invite_registered: { staff: "clients", changed: STAFF_LISTS },
  invite_approved: { staff: "clients", changed: STAFF_LISTS },

  company_offer: { client: SETTINGS, changed: [] },
  company_coach_joined: { changed: STAFF_LISTS },
  // The membership in a company, and its plan, may affect any screen.
  company_membership: { changed: REFRESH.everything },
  company_plan_change: { changed: REFRESH.everything },
} satisfies Record<string, Kind>;

export type NotificationKind = keyof typeof KINDS;

/** A kind that only a newer server knows may be about anything, also about the programs that the phone mirrors. */
const UNKNOWN: Kind = { changed: [...REFRESH.everything, ...REFRESH.training] };

export const kindOf = ({ type = "" }: InboxNotification): Kind =>
  Object.hasOwn(KINDS, type) ? KINDS[type as NotificationKind] : UNKNOWN;
