import { memo, type ReactNode } from "react";
import { View } from "react-native";
import type { Supplement } from "@/domain/nutrition/records";
import { localizedDosage } from "@/domain/nutrition/supplement-timings";
import { supplementCategoryMeta } from "@/domain/nutrition/supplements";
import { localizedName } from "@/domain/replies";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { RowName } from "@/ui/row-name";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { Text } from "@/ui/Text";
import { CategoryTile } from "./CategoryTile";
import type { SupplementActions } from "./supplement-actions";

interface SupplementRowProps extends SupplementActions {
  item: Supplement;
  tone?: "catalog" | "mine";
  /** It is in the plan already. */
  isAssigned: boolean;
  isPending: boolean;
  extraActions?: ReactNode;
}

/**
 * A supplement to add to a client's plan, or to remove from it. Memoised, so that typing in the search renders only new
 * rows.
 */
export const SupplementRow = memo(function SupplementRow({
  item,
  tone = "catalog",
  isAssigned,
  isPending,
  onOpenDetail,
  onAdd,
  onRemove,
  extraActions,
}: SupplementRowProps) {
  const { t, locale } = useI18n();
  const category = t(supplementCategoryMeta(item.category).labelKey);
  const name = localizedName(item.name, locale) || item.id;
  return (
    <RowName value={name}>
      <View className="gap-10 rounded-12 border border-m-divider p-12">
        <View className="flex-row items-center gap-10">
          <CategoryTile category={item.category} tone={tone === "mine" ? "brand" : "neutral"} />
          <View className="min-w-0 flex-1">
            <Text numberOfLines={2} className="font-semibold text-15">
              {name}
            </Text>
            <Text tone="secondary" numberOfLines={2} className="text-13">
              {factsOnOneLine([category, localizedDosage(item.dosage, t)])}
            </Text>
          </View>
          <AdminIconButton
            icon="ph-info"
            label={t("coach.planSupplements.info")}
            variant="ghost"
            size={32}
            onPress={() => onOpenDetail?.(item)}
          />
          {extraActions}
        </View>
        {isAssigned ? (
          <AdminButton size="sm" startIcon="ph-check" disabled={isPending} onPress={() => onRemove?.(item)}>
            {t("coach.planSupplements.addedButton")}
          </AdminButton>
        ) : (
          <AdminButton
            variant="primary"
            size="sm"
            startIcon="ph-plus"
            disabled={isPending}
            onPress={() => onAdd?.(item)}
          >
            {t(isPending ? "loading" : "coach.planSupplements.addButton")}
          </AdminButton>
        )}
      </View>
    </RowName>
  );
});
