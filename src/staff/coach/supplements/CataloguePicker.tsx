import { useDeferredValue, useState } from "react";
import { View } from "react-native";
import type { Supplement } from "@/domain/nutrition/records";
import { localizedDosage } from "@/domain/nutrition/supplement-timings";
import { factsOnOneLine } from "@/i18n/bidi";
import { normalizeForSearch } from "@/i18n/normalize-for-search";
import { useI18n } from "@/i18n/provider";
import { isSupplementFound, supplementName } from "@/nutrition/supplements/supplement-name";
import { Icon } from "@/ui/Icon";
import { LoadFailed } from "@/ui/LoadFailed";
import { Pressable } from "@/ui/Pressable";
import { useBackStep } from "@/ui/sheet/use-back-step";
import { spokenValue } from "@/ui/spoken-value";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import type { useCoachSupplementCatalogue } from "./use-coach-supplement-catalogue";

const MOST_SHOWN = 60;

interface CataloguePickerProps {
  offer: ReturnType<typeof useCoachSupplementCatalogue>;
  /** What is in the plan already isn't offered. */
  chosenIds: ReadonlySet<string>;
  onPick: (supplement: Supplement) => void;
  onClose: () => void;
}

/** Picks a supplement within the form of a plan. */
export function CataloguePicker({ offer, chosenIds, onPick, onClose }: CataloguePickerProps) {
  const { t, locale } = useI18n();
  const [text, setText] = useState("");
  const wanted = useDeferredValue(normalizeForSearch(text));
  const found = offer.catalogue
    .filter(
      (supplement) => !chosenIds.has(supplement.id ?? "") && isSupplementFound(supplement, wanted, locale),
    )
    .slice(0, MOST_SHOWN);
  const placeholder = t("supplementPlan.searchPlaceholder");
  useBackStep(onClose);
  return (
    <View className="gap-8 rounded-12 border border-m-divider p-10">
      <View className="flex-row items-center gap-8">
        <View className="min-w-0 flex-1">
          <TextField
            search
            autoFocus
            size="small"
            value={text}
            onChangeText={setText}
            placeholder={placeholder}
            accessibilityLabel={placeholder}
            returnKeyType="search"
            startAdornment={<Icon n="ph-magnifying-glass" s={18} className="text-m-muted" />}
          />
        </View>
        <AdminIconButton icon="ph-x" label={t("common.close")} variant="ghost" onPress={onClose} />
      </View>
      <View>
        {offer.loading ? <AdminSkeleton height={40} /> : null}
        {offer.isFailed ? (
          <LoadFailed
            text={t("coach.planSupplements.loadError")}
            onRetry={() => void offer.retry()}
            retrying={offer.isRetrying}
          />
        ) : null}
        {found.length === 0 && !offer.loading && !offer.isFailed ? (
          <Text tone="secondary" className="py-12 text-center text-14">
            {t("supplementPlan.noMatches")}
          </Text>
        ) : null}
        {found.map((supplement) => {
          const details = factsOnOneLine([supplement.brand, localizedDosage(supplement.dosage, t)]);
          return (
            <Pressable
              key={supplement.id}
              pressScale="none"
              accessibilityLabel={supplementName(supplement, locale)}
              accessibilityValue={spokenValue(details)}
              onPress={() => onPick(supplement)}
              className="min-h-48 flex-row items-center gap-10 px-4 py-6"
            >
              <Icon n="ph-plus" s={16} className="text-brand-text" />
              <View className="min-w-0 flex-1">
                <Text numberOfLines={1} className="text-15">
                  {supplementName(supplement, locale)}
                </Text>
                {details ? (
                  <Text tone="secondary" numberOfLines={1} className="text-13">
                    {details}
                  </Text>
                ) : null}
              </View>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}
