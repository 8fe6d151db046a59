import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { KEEP_FIELD_FOCUS } from "@/platform/keyboard/submit-key";
import { IconButton } from "@/ui/IconButton";
import { useNoticeInsets } from "@/ui/notices/notice-insets";
import { Text } from "@/ui/Text";

interface PickerHeaderProps {
  title: string;
  busy: boolean;
  isSearchShown: boolean;
  filterCount: number;
  onClose: () => void;
  onToggleSearch: () => void;
  onOpenFilters: () => void;
}

const BUTTON = { s: 22, size: 44, iconClassName: "text-ink" } as const;
/** The buttons reach into the page's margin. */
const MARGIN = 8;

export function PickerHeader({
  title,
  busy,
  isSearchShown,
  filterCount,
  onClose,
  onToggleSearch,
  onOpenFilters,
}: PickerHeaderProps) {
  const { t } = useI18n();
  useNoticeInsets({ start: MARGIN + BUTTON.size, end: MARGIN + 2 * BUTTON.size });
  const filtersTitle = t("mobile.exercisePicker.filtersTitle");
  return (
    <View className="-mx-8 flex-row items-center">
      <IconButton
        {...BUTTON}
        n="ph-x"
        accessibilityLabel={t("common.cancel")}
        disabled={busy}
        onPress={onClose}
      />
      <Text numberOfLines={2} accessibilityRole="header" className="min-w-0 flex-1 px-8 font-bold text-20">
        {title}
      </Text>
      <IconButton
        {...BUTTON}
        // The second half of a double tap would otherwise take the focus from the search field.
        {...KEEP_FIELD_FOCUS}
        n={isSearchShown ? "ph-x" : "ph-magnifying-glass"}
        accessibilityLabel={t("app.library.addExercise.search")}
        onPress={onToggleSearch}
      />
      <View>
        <IconButton
          {...BUTTON}
          n="ph-sliders-horizontal"
          accessibilityLabel={filterCount > 0 ? `${filtersTitle} (${filterCount})` : filtersTitle}
          onPress={onOpenFilters}
        />
        {filterCount > 0 ? (
          <View
            pointerEvents="none"
            className="absolute end-8 top-8 size-10 rounded-full border-2 border-m-bg bg-m-primary"
          />
        ) : null}
      </View>
    </View>
  );
}
