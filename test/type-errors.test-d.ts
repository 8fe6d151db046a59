// Mistakes that must not compile: the type check fails as soon as one of them does. This file never runs.
import { coach } from "@/data/server/endpoints/coach";
import type { DailyLogNotes } from "@/domain/day/records";
import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import type { OnboardingStep, STEP_ANSWER_FIELDS } from "@/domain/onboarding/steps";
import type { Kind, Kinds } from "@/domain/record-kinds";
import { asArray, unwrap } from "@/domain/replies";
import type { Company } from "@/domain/staff/records";
import { openLogSheet } from "@/frame/log-sheet-routes";
import type { ShellActions } from "@/frame/shell-context";
import type { useDailyLog } from "@/hooks/day/daily-logs";
import type { LogMenuAction } from "@/logging/log-menu-actions";
import type { Sheet } from "@/ui/sheet/Sheet";
import type { DataTableState } from "@/ui/staff/lists/use-data-table";
import type { notify } from "../dev-platform/notify";

declare const shell: ShellActions;
declare const look: Pick<LogMenuAction, "id" | "icon" | "labelKey" | "toneClassName" | "inkClassName">;
declare const entry: (action: LogMenuAction) => void;
declare const day: ReturnType<typeof useDailyLog>;
declare const show: (value: unknown) => void;
declare const sheet: typeof Sheet;
type OnPhone = "notificationsChoice" | "healthChoice" | "notificationTopicsChoice";
declare const tell: (news: Parameters<typeof notify>[2]) => void;
declare const text: Kind<string>;
declare const readFromBackup: (day: Partial<Kinds<DailyLogNotes>>) => void;
declare const companies: (table: Pick<DataTableState<Company>, "filterKeys">) => void;
declare const answer: Exclude<keyof OnboardingAnswers, OnPhone>;
declare const isSent: (field: (typeof STEP_ANSWER_FIELDS)[OnboardingStep][number]) => void;

openLogSheet({ k: "log.search", slot: "lunch" });
// @ts-expect-error No step has this name.
openLogSheet({ k: "log.serach" });
// @ts-expect-error A step with the parameter of another one.
openLogSheet({ k: "activity", slot: "lunch" });
// @ts-expect-error A step without its parameter.
openLogSheet({ k: "activity.log" });

shell.patch({ sheet: "trainingPlan", trainingPlanProgramId: null, trainingPlanStart: "quick" });
// @ts-expect-error A sheet would open the program that was open last.
shell.patch({ sheet: "trainingPlan" });
// @ts-expect-error
shell.patch({ sheet: "trainingPlan", trainingPlanProgramId: null });
// @ts-expect-error
shell.patch({ sheet: "newWorkout" });
// @ts-expect-error
shell.set("sheet", "trainingPlan");
// @ts-expect-error A counter that counts nothing.
shell.patch({ dialog: "logCount" });

entry({ ...look, dialog: "sleep" });
// @ts-expect-error An entry of the menus that opens nothing.
entry(look);
// @ts-expect-error An entry that logs food needs `needsFood`, or it would show to everybody.
entry({ ...look, route: { k: "log.search" } });

show(unwrap(day.data)?.lifestyleMetrics);
// @ts-expect-error The response has no such field.
show(unwrap(day.data)?.lifestyleMetric);

coach.packages();
// @ts-expect-error The type of a response is declared by the endpoint's row, not by its caller.
coach.packages<Company[]>();
// @ts-expect-error An endpoint whose row declares no response.
asArray(await coach.tasks());

sheet({ open: true });
// @ts-expect-error A full screen without a way out.
sheet({ screen: true, open: true });

tell({ type: "company_membership", title: "", body: "" });
// @ts-expect-error A notification that the app has no row for.
tell({ type: "company_notice", title: "", body: "" });

readFromBackup({ feelNote: text });
// @ts-expect-error A backup would bring back minutes as a text.
readFromBackup({ mindfulMinutes: text });

companies({ filterKeys: ["name"] });
// @ts-expect-error The search would look into a field that no row has.
companies({ filterKeys: ["nmae"] });

// An answer that belongs to no step would never be sent.
isSent(answer);
