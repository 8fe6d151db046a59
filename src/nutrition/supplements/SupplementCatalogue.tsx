import { memo, type ReactNode, useDeferredValue, useState } from "react";
import { View } from "react-native";
import type { Supplement } from "@/domain/nutrition/records";
import { localizedDosage } from "@/domain/nutrition/supplement-timings";
import { normalizeForSearch } from "@/i18n/normalize-for-search";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "@/ui/forms/Skeleton";
import { Icon } from "@/ui/Icon";
import { ListGroup } from "@/ui/ListGroup";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { SupplementRow } from "./SupplementRow";
import { isSupplementFound, supplementName } from "./supplement-name";

const MOST_SHOWN = 80;
const SKELETON_ROWS = ["1", "2", "3", "4"];

interface OfferProps {
  supplement: Supplement;
  onPick: (supplement: Supplement) => void;
}

/** Memoized: each keystroke re-renders the list, but not the remaining rows. */
const Offer = memo(function Offer({ supplement, onPick }: OfferProps) {
  const { t, locale } = useI18n();
  return (
    <SupplementRow
      name={supplementName(supplement, locale)}
      details={[supplement.brand, localizedDosage(supplement.dosage, t)]}
      nameLines={2}
      onPress={() => onPick(supplement)}
    >
      <View className="h-32 w-32 items-center justify-center rounded-full bg-m-primary/10">
        <Icon n="ph-plus" s={16} className="text-brand-text" />
      </View>
    </SupplementRow>
  );
});

interface FoundProps extends Pick<OfferProps, "onPick"> {
  supplements: readonly Supplement[];
  searchText: string;
}

function Found({ supplements, searchText, onPick }: FoundProps) {
  const drawn = useIncrementalRowCount(supplements.length, searchText);
  return (
    <ListGroup dividerInset={64} className="border border-border">
      {supplements.slice(0, drawn).map((supplement) => (
        <Offer key={supplement.id} supplement={supplement} onPick={onPick} />
      ))}
    </ListGroup>
  );
}

interface SupplementCatalogueProps {
  catalogue: readonly Supplement[];
  loading: boolean;
  /** Shown where the catalogue should be, if it can't be read. */
  failure?: ReactNode;
  /** The supplements in the plan, which aren't offered. */
  chosenIds: ReadonlySet<string>;
  onPick: (supplement: Supplement) => void;
  onBack: () => void;
}

/** The supplements that can be added to a plan. */
export function SupplementCatalogue({
  catalogue,
  loading,
  failure,
  chosenIds,
  onPick,
  onBack,
}: SupplementCatalogueProps) {
  const { t, locale } = useI18n();
  const [text, setText] = useState("");
  // Deferred, so that typing doesn't wait for the list.
  const query = useDeferredValue(normalizeForSearch(text));
  const found = catalogue.filter(
    (supplement) => !chosenIds.has(supplement.id ?? "") && isSupplementFound(supplement, query, locale),
  );
  const placeholder = t("supplementPlan.searchPlaceholder");

  const list = () => {
    if (failure) return failure;
    if (loading)
      return (
        <View className="gap-8">
          {SKELETON_ROWS.map((row) => (
            <Skeleton key={row} height={64} />
          ))}
        </View>
      );
    if (found.length === 0)
      return (
        <Text tone="secondary" className="py-24 text-center">
          {t("supplementPlan.noMatches")}
        </Text>
      );
    return <Found supplements={found.slice(0, MOST_SHOWN)} searchText={query} onPick={onPick} />;
  };
  return (
    <>
      <SheetHead title={t("supplementPlan.add")} onBack={onBack} />
      <TextField
        search
        value={text}
        onChangeText={setText}
        placeholder={placeholder}
        accessibilityLabel={placeholder}
        startAdornment={<Icon n="ph-magnifying-glass" s={18} className="text-ink-2" />}
        autoCorrect={false}
        returnKeyType="search"
      />
      <SheetScroll className="mt-12 flex-1" contentContainerClassName="pb-16">
        {list()}
      </SheetScroll>
    </>
  );
}
