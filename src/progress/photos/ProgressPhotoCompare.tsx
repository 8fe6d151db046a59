import { useState } from "react";
import { View } from "react-native";
import { DEFAULT_PHOTO_ANGLE, photoAngleLabelKey } from "@/domain/day/photo-angles";
import { type ComparisonChoice, comparisonOf, type ProgressPhotoItem } from "@/hooks/day/photo-items";
import { useI18n } from "@/i18n/provider";
import { Select } from "@/ui/forms/Select";
import { SelectField } from "@/ui/forms/SelectField";
import { Text } from "@/ui/Text";
import { ProgressPhotoCompareSlider } from "./ProgressPhotoCompareSlider";
import { useLongDate } from "./use-long-date";

const NOTHING_CHOSEN: ComparisonChoice = { angle: DEFAULT_PHOTO_ANGLE, beforeId: "", afterId: "" };

/** Before and after, from one angle. */
export function ProgressPhotoCompare({ photos }: { photos: readonly ProgressPhotoItem[] }) {
  const { t } = useI18n();
  const longDate = useLongDate();
  // The choice is kept even while a chosen photo can't be shown.
  const [choice, setChoice] = useState(NOTHING_CHOSEN);
  const comparison = comparisonOf(photos, choice);
  if (!comparison) return null;

  const { angles, angle, before, after } = comparison;
  const caption = (photo: ProgressPhotoItem) => longDate(photo) || t("app.progress.onThisDevice");
  const optionsWithout = (other: ProgressPhotoItem | undefined) =>
    comparison.photos
      .filter((photo) => photo !== other)
      .map((photo) => ({ value: photo.id, label: photo.local || longDate(photo) ? caption(photo) : "—" }));
  return (
    <View className="gap-12">
      <View className="flex-row items-center justify-between gap-12">
        <Text accessibilityRole="header" className="font-bold text-16">
          {t("app.progress.beforeAfter")}
        </Text>
        <Select
          value={angle}
          options={angles.map((one) => ({ value: one, label: t(photoAngleLabelKey(one)) }))}
          onChange={(chosen) => setChoice({ ...NOTHING_CHOSEN, angle: chosen })}
          accessibilityLabel={t("app.dialog.photo.angle")}
          className="min-h-36 rounded-full bg-m-action px-12"
          textClassName="text-13"
        />
      </View>
      <View className="flex-row gap-6">
        <SelectField
          label={t("app.progress.beforeDate")}
          value={before?.id ?? ""}
          options={optionsWithout(after)}
          onChange={(beforeId) => setChoice({ ...choice, beforeId })}
          size="small"
          className="min-w-0 flex-1"
        />
        <SelectField
          label={t("app.progress.afterDate")}
          value={after?.id ?? ""}
          options={optionsWithout(before)}
          onChange={(afterId) => setChoice({ ...choice, afterId })}
          size="small"
          className="min-w-0 flex-1"
        />
      </View>
      {before && after ? (
        // Another pair begins with the divider in the middle.
        <ProgressPhotoCompareSlider
          key={`${before.id}|${after.id}`}
          beforePhoto={before}
          afterPhoto={after}
          beforeCaption={caption(before)}
          afterCaption={caption(after)}
        />
      ) : (
        <Text tone="secondary" className="text-center text-14">
          {t("app.progress.comparePickDates")}
        </Text>
      )}
    </View>
  );
}
