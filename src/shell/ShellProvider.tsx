import { router, usePathname } from "expo-router";
import { type ReactNode, useEffect, useState } from "react";
import { CLIENT_HOME, type ClientTab, isClientTab } from "@/data/device/role-destinations";
import { EMPTY_DAILY_COUNTS } from "@/domain/day/day-counts";
import { unwrap } from "@/domain/replies";
import type { Routine } from "@/domain/training/records";
import { closeLogSheet } from "@/frame/log-sheet-routes";
import { openRoute, replaceRoute } from "@/frame/navigation";
import { subscribeToNotificationNavigation } from "@/frame/notifications/notification-navigation";
import {
  type ShellActions,
  ShellActionsContext,
  ShellFactsContext,
  ShellStateContext,
} from "@/frame/shell-context";
import {
  clearedForNotification,
  hasDialogOf,
  hasSheetOf,
  onTab,
  SHELL_START,
  type ShellState,
  withChanges,
  withStep,
} from "@/frame/shell-state";
import { useCanLogExtraFood, useCanUseAiFoodLog } from "@/hooks/logging-permissions";
import { useMe } from "@/hooks/me";
import { usePrefetchPlanMedia } from "@/hooks/prefetch-plan-media";
import { useI18n } from "@/i18n/provider";
import { currentRoutePath } from "@/platform/route-memory";
import { useMessagesAccess } from "./use-messages-access";
import { useMidnightDailyReset } from "./use-midnight-daily-reset";
import { useShellIntents } from "./use-shell-intents";

const tabOf = (path: string): string => path.split("/").find(Boolean) ?? "";

const firstNameOf = (name: unknown): string =>
  typeof name === "string" ? (name.trim().split(/\s+/)[0] ?? "") : "";

const programOf = ({ programId, program }: Routine): string | null => programId ?? program?.id ?? null;

function goTab(tab: ClientTab): void {
  if (currentRoutePath() !== `/${tab}`) openRoute(`/${tab}`);
  // The settings have the same path, so a tap on the active tab closes them.
  else if (tab === "more") router.setParams({ view: undefined });
}

interface ShellProps {
  onLogout: () => void;
  children?: ReactNode;
}

/** Provides the state that the client's tabs share, for as long as one of them is shown. */
export function ShellProvider({ onLogout, children }: ShellProps) {
  const { t, locale } = useI18n();
  const [state, setState] = useState(SHELL_START);
  const routeTab = tabOf(usePathname());

  const me = unwrap(useMe().data);
  const hasCoach = Boolean(me?.hasCoach);
  // Only for links to the food log. Its steps, and what they store, wait until the permission is known.
  const canLogExtraFood = !useCanLogExtraFood().isRefused;
  const { canUseAiFoodLog } = useCanUseAiFoodLog();

  const shownTab: ClientTab = isClientTab(routeTab) ? routeTab : "day";
  const { conversations, isLetIn, mustLeave } = useMessagesAccess(shownTab === "messages");
  const activeTab = shownTab === "messages" && !isLetIn ? "day" : shownTab;

  const patchIf = (isWanted: (now: ShellState) => boolean, changes: Partial<ShellState>) => {
    const tab = tabOf(currentRoutePath());
    setState((now) => (isWanted(now) ? withChanges(now, changes, tab) : now));
  };
  const patch: ShellActions["patch"] = (changes) => patchIf(() => true, changes);

  const actions: ShellActions = {
    patch,
    set: (key, value) => (key === "tab" ? goTab(value as ClientTab) : patch({ [key]: value })),
    step: (id, delta) => setState((now) => withStep(now, id, delta)),
    goTab,
    leaveSheet: (drawn, changes) => patchIf((now) => hasSheetOf(drawn, now), { sheet: null, ...changes }),
    leaveDialog: (drawn) => patchIf((now) => hasDialogOf(drawn, now), { dialog: null, logCountId: null }),
    openLogCount: (id) => patch({ fabOpen: false, dialog: "logCount", logCountId: id }),
    editWorkout: (routine) =>
      patch(
        hasCoach
          ? { sheet: "workoutTemplates", fabOpen: false }
          : {
              sheet: "trainingPlan",
              trainingPlanProgramId: programOf(routine),
              trainingPlanStart: null,
              fabOpen: false,
            },
      ),
    toggleFabMenu: () => setState((now) => ({ ...now, fabOpen: !now.fabOpen })),
    closeFabMenu: () => patch({ fabOpen: false }),
    onLogout,
  };

  const firstName = firstNameOf(me?.name);
  const facts = {
    activeTab,
    me,
    hasCoach,
    noCoach: !hasCoach,
    coachUnreadCount: conversations.reduce((sum, { unreadCount }) => sum + (Number(unreadCount) || 0), 0),
    canLogExtraFood,
    canUseAiFoodLog,
    shellTitleFor: (tab: ClientTab) => {
      if (tab !== "day") return t(`app.shell.titles.${tab}`);
      return firstName ? t("app.shell.greetingNamed", { name: firstName }) : t("app.shell.greeting");
    },
  };

  useEffect(() => setState((now) => onTab(now, routeTab)), [routeTab]);

  useEffect(() => {
    if (mustLeave) replaceRoute(CLIENT_HOME);
  }, [mustLeave]);

  useEffect(
    () =>
      subscribeToNotificationNavigation(() => {
        closeLogSheet();
        setState(clearedForNotification);
      }),
    [],
  );
  // The steps are stored outside the shell, so the next user would find them open.
  useEffect(() => closeLogSheet, []);
  useMidnightDailyReset(() => setState((now) => ({ ...now, counts: EMPTY_DAILY_COUNTS })));
  useShellIntents({ patch, locale });
  usePrefetchPlanMedia();

  return (
    <ShellActionsContext value={actions}>
      <ShellFactsContext value={facts}>
        <ShellStateContext value={state}>{children}</ShellStateContext>
      </ShellFactsContext>
    </ShellActionsContext>
  );
}
