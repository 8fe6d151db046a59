import { ActivityIndicator, View } from "react-native";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { normalizeAmountUnit } from "@/domain/nutrition/food-amounts";
import type { Food, Product } from "@/domain/nutrition/records";
import { localizedName, unwrap } from "@/domain/replies";
import { useLatestRequest } from "@/hooks/latest-request";
import { useFoodByBarcode } from "@/hooks/nutrition/product-lookup";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { ListGroup } from "@/ui/ListGroup";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { FoodRowCard } from "./FoodRowCard";

interface ProductListProps {
  products: readonly Product[];
  onOpenFood?: (food: Food) => void;
}

/** Makes a product a food of the library and opens that, one at a time. */
function useOpenProduct(onOpenFood: ProductListProps["onOpenFood"]) {
  const { t } = useI18n();
  const latest = useLatestRequest();
  const lookUp = useFoodByBarcode();
  const fail = () => toast.error(t("mobile.openFoodFacts.error"));
  const open = ({ barcode, foodId }: Product) => {
    if (lookUp.isPending || !barcode) return;
    // `mutate` skips these callbacks after unmounting, so that typing on isn't interrupted.
    lookUp.mutate(
      { barcode, signal: latest.begin() },
      {
        onError: fail,
        onSuccess: (answer) => {
          const food = unwrap(answer)?.food;
          if (!food) return void fail();
          if (!foodId) toast.success(t("mobile.barcodeScanner.addedFromDatabase"));
          onOpenFood?.(food);
        },
      },
    );
  };
  return { open, isOpening: lookUp.isPending };
}

function productSubtitle({ calories, servingUnit, brandName, quantity }: Product, t: Translate): string {
  const unit = t(`coach.nutrition.units.${normalizeAmountUnit(servingUnit)}`);
  const energy = `${roundTo(numberOrZero(calories))} ${t("foodSearch.kcal")} / 100 ${unit}`;
  return [energy, brandName, quantity].filter(Boolean).join(" · ");
}

/** The products that were found outside the library. */
export function ProductList({ products, onOpenFood }: ProductListProps) {
  const { t, locale } = useI18n();
  const { palette } = useAppTheme();
  const { open, isOpening } = useOpenProduct(onOpenFood);
  return (
    <View pointerEvents={usePointerEventsOnceSeen()} className="gap-8">
      <View className="min-h-20 flex-row items-center justify-between gap-8">
        <Text variant="overline" tone="secondary" numberOfLines={1} accessibilityRole="header">
          {t("mobile.openFoodFacts.results")}
        </Text>
        {isOpening ? <ActivityIndicator size="small" color={palette.primary} /> : null}
      </View>
      {products.length > 0 ? (
        <ListGroup dividerInset={16}>
          {products.map((product) => {
            const name = localizedName(product.name, locale);
            const label = t("mobile.addFood.openLabel", { name });
            return (
              <FoodRowCard
                key={product.barcode}
                title={name}
                subtitle={productSubtitle(product, t)}
                imageUrl={product.imageUrl}
                rowLabel={label}
                addLabel={label}
                onPress={() => open(product)}
                onAdd={() => {
                  open(product);
                  return false;
                }}
              />
            );
          })}
        </ListGroup>
      ) : (
        <Text variant="body-sm" tone="secondary" className="py-8 text-center">
          {t("mobile.openFoodFacts.empty")}
        </Text>
      )}
      <Text variant="caption" tone="secondary">
        {t("mobile.openFoodFacts.sourceNote")}
      </Text>
    </View>
  );
}
