import { ScrollView } from "react-native";
import { FilterDisc } from "../FilterDisc";

interface MuscleStripItem {
  value: string;
  label: string;
  iconSource: string | null;
  isSelected: boolean;
  onPress: () => void;
}

interface MuscleStripProps {
  items: readonly MuscleStripItem[];
  favoritesLabel: string;
  isFavoritesSelected: boolean;
  onToggleFavorites: () => void;
}

const DISC = { diameter: 54, width: 72 };

/** The filters that are used most: one's favourites, and the muscle groups. */
export const MuscleStrip = ({
  items,
  favoritesLabel,
  isFavoritesSelected,
  onToggleFavorites,
}: MuscleStripProps) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    className="-mx-16"
    style={{ flexGrow: 0 }}
    contentContainerClassName="px-8"
  >
    <FilterDisc
      {...DISC}
      label={favoritesLabel}
      iconName="ph-heart"
      isSelected={isFavoritesSelected}
      onPress={onToggleFavorites}
    />
    {items.map(({ value, ...item }) => (
      <FilterDisc key={value} {...DISC} {...item} isRound />
    ))}
  </ScrollView>
);
