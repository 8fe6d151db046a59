import { View } from "react-native";
import Animated, { FadeInUp } from "react-native-reanimated";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { LOG_MENU_ACTIONS, type LogMenuAction } from "../log-menu-actions";

export interface LogSheetMenuProps {
  onPick: (action: LogMenuAction) => void;
  canLogFood?: boolean;
  /** The only actions to offer, by their id. */
  only?: readonly string[];
  hasCoach?: boolean;
  onMessages?: () => void;
}

/** Each tile drops into its place a little after the one before. */
const arrival = (position: number) => FadeInUp.duration(320).delay(50 * position);

interface TileProps {
  action: LogMenuAction;
  isLocked: boolean;
  onPress: () => void;
}

function Tile({ action, isLocked, onPress }: TileProps) {
  const { t } = useI18n();
  const { icon, labelKey, toneClassName, inkClassName, wide } = action;
  return (
    <Pressable
      onPress={onPress}
      className={cn(
        "items-center gap-12 rounded-card border border-border bg-surface p-16",
        wide ? "flex-row" : "min-h-120 justify-center",
        isLocked && "opacity-60",
      )}
    >
      <View className={cn("h-48 w-48 items-center justify-center rounded-full", toneClassName)}>
        <Icon n={icon} s={24} className={inkClassName} />
      </View>
      <Text numberOfLines={2} className={cn("font-semibold text-15", wide ? "flex-1" : "text-center")}>
        {t(labelKey)}
      </Text>
      {isLocked ? (
        <View className="absolute end-10 top-10 h-24 w-24 items-center justify-center rounded-full bg-m-action">
          <Icon n="ph-lock-simple" s={14} className="text-ink-2" />
        </View>
      ) : null}
    </Pressable>
  );
}

/** What can be logged, as tiles. */
export function LogSheetMenu({
  onPick,
  canLogFood = true,
  only,
  hasCoach = false,
  onMessages,
}: LogSheetMenuProps) {
  const { t } = useI18n();
  const isLocked = ({ needsFood }: LogMenuAction) => Boolean(needsFood) && !canLogFood;
  const actions = LOG_MENU_ACTIONS.filter(
    ({ id, needsCoach }) => (!only || only.includes(id)) && (!needsCoach || (hasCoach && onMessages)),
  );
  const press = (action: LogMenuAction) => {
    if (isLocked(action)) toast.error(t("app.shell.fab.lockedByCoach"));
    else if ("tab" in action && action.tab === "messages") onMessages?.();
    else onPick(action);
  };

  return (
    <View className="gap-16 pt-8">
      <View className="flex-row flex-wrap justify-between gap-y-12">
        {actions.map((action, position) => (
          <Animated.View
            key={action.id}
            entering={arrival(position)}
            className={action.wide ? "w-full" : "w-[48.6%]"}
          >
            <Tile action={action} isLocked={isLocked(action)} onPress={() => press(action)} />
          </Animated.View>
        ))}
      </View>
      {actions.some(isLocked) ? (
        <View className="flex-row items-center gap-8">
          <Icon n="ph-lock-simple" s={16} className="text-ink-2" />
          <Text variant="body-sm" tone="secondary" className="flex-1">
            {t("app.shell.fab.lockedByCoach")}
          </Text>
        </View>
      ) : null}
    </View>
  );
}
