import type { ReactNode } from "react";
import { View } from "react-native";
import { numberOrZero } from "@/domain/numbers";
import type { Supplement } from "@/domain/nutrition/records";
import {
  SUPPLEMENT_FORM_OPTIONS,
  SUPPLEMENT_TIMING_OPTIONS,
  supplementCategoryMeta,
} from "@/domain/nutrition/supplements";
import type { Numeric } from "@/domain/records";
import { localizedName } from "@/domain/replies";
import { useI18n } from "@/i18n/provider";
import type { TextKey, Translate } from "@/i18n/translate";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "@/ui/cn";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { CategoryTile } from "./CategoryTile";
import type { SupplementActions } from "./supplement-actions";

interface CoachSupplementDetailModalProps extends Omit<SupplementActions, "onOpenDetail"> {
  open: boolean;
  supplement: Supplement | null;
  onClose: () => void;
  isAssigned?: boolean;
  isPending?: boolean;
}

const asWords = (stored: string) => stored.replace(/[_-]+/g, " ").trim();

/** The label of a stored value. One that isn't among the options is shown as it was written. */
function labelOf(
  stored: string | null | undefined,
  options: readonly { value: string; labelKey: TextKey }[],
  t: Translate,
): string {
  const known = options.find(({ value }) => value === stored);
  return known ? t(known.labelKey) : asWords(stored ?? "");
}

const TO_END = { textAlign: ALIGN_TO_START === "left" ? "right" : "left" } as const;

interface DetailRowProps {
  label: string;
  value?: string | null;
  isLast?: boolean;
}

function DetailRow({ label, value, isLast = false }: DetailRowProps) {
  if (!value) return null;
  return (
    <View className={cn("flex-row justify-between gap-16 py-10", !isLast && "border-m-divider border-b")}>
      <Text tone="secondary" className="text-14">
        {label}
      </Text>
      <Text className="min-w-0 shrink text-14" style={TO_END}>
        {value}
      </Text>
    </View>
  );
}

interface MacroTileProps {
  label: string;
  value: Numeric | undefined;
  unit: string;
}

function MacroTile({ label, value, unit }: MacroTileProps): ReactNode {
  if (value === undefined || value === null || value === "") return null;
  return (
    <View className="w-[48.5%] gap-2 rounded-12 bg-m-action p-12">
      <Text tone="secondary" numberOfLines={1} className="text-12">
        {label}
      </Text>
      <Text className="font-semibold text-15">
        {`${numberOrZero(value)} `}
        <Text tone="secondary" className="text-13">
          {unit}
        </Text>
      </Text>
    </View>
  );
}

function Macros({ calories, protein, carbs, fat }: Supplement) {
  const { t } = useI18n();
  if (![calories, protein, carbs, fat].some((value) => numberOrZero(value) !== 0)) return null;
  const gram = t("coach.planSupplements.detailGram");
  return (
    <View className="flex-row flex-wrap justify-between gap-y-8">
      <MacroTile label={t("adminx.calories")} value={calories} unit={t("coach.nutrition.kcal")} />
      <MacroTile label={t("adminx.protein")} value={protein} unit={gram} />
      <MacroTile label={t("adminx.carbs")} value={carbs} unit={gram} />
      <MacroTile label={t("adminx.fat")} value={fat} unit={gram} />
    </View>
  );
}

/** The details of a supplement. It stays open after `onAdd` and `onRemove`, until the caller closes it. */
export function CoachSupplementDetailModal({
  open,
  supplement,
  onClose,
  onAdd,
  onRemove,
  isAssigned = false,
  isPending = false,
}: CoachSupplementDetailModalProps) {
  const { t, locale } = useI18n();
  if (!supplement) return null;
  const name = localizedName(supplement.name, locale) || supplement.id;
  const category = t(supplementCategoryMeta(supplement.category).labelKey);
  const description = localizedName(supplement.description, locale);
  const source = supplement.type === "coach" ? "detailTypeCoach" : "detailTypePlatform";
  const button = () => {
    if (isAssigned)
      return (
        <AdminButton startIcon="ph-check" disabled={isPending} onPress={() => onRemove?.(supplement)}>
          {t("coach.planSupplements.addedButton")}
        </AdminButton>
      );
    if (!onAdd) return null;
    return (
      <AdminButton
        variant="primary"
        startIcon="ph-plus"
        disabled={isPending}
        onPress={() => onAdd(supplement)}
      >
        {t(isPending ? "loading" : "coach.planSupplements.addButton")}
      </AdminButton>
    );
  };

  return (
    <AdminModal
      open={open}
      onClose={onClose}
      title={name}
      description={category}
      footer={
        <View className="flex-row">
          <AdminButton onPress={onClose}>{t("cancel")}</AdminButton>
          {button()}
        </View>
      }
    >
      <View className="flex-row items-center gap-12">
        <CategoryTile round category={supplement.category} />
        <View className="min-w-0 flex-1 gap-2">
          <Text className="font-semibold text-15">{name}</Text>
          {description ? (
            <Text tone="secondary" className="text-13">
              {description}
            </Text>
          ) : null}
        </View>
      </View>
      <View>
        <DetailRow label={t("adminx.brand")} value={supplement.brand} />
        <DetailRow label={t("adminx.category")} value={category} />
        <DetailRow label={t("coach.supplements.dosage")} value={supplement.dosage} />
        <DetailRow
          label={t("coach.planSupplements.timing")}
          value={labelOf(supplement.timing, SUPPLEMENT_TIMING_OPTIONS, t)}
        />
        <DetailRow
          label={t("coach.planSupplements.detailForm")}
          value={labelOf(supplement.form, SUPPLEMENT_FORM_OPTIONS, t)}
        />
        <DetailRow
          label={t("coach.planSupplements.detailType")}
          value={t(`coach.planSupplements.${source}`)}
          isLast={!supplement.status}
        />
        <DetailRow
          label={t("coach.planSupplements.detailStatus")}
          value={asWords(supplement.status ?? "") || supplement.status}
          isLast
        />
      </View>
      <Macros {...supplement} />
    </AdminModal>
  );
}
