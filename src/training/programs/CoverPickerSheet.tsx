import { useState } from "react";
import { View } from "react-native";
import { COVER_ICONS, type CoverIcon } from "@/domain/training/program-covers";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { cn } from "@/ui/cn";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";

export interface CoverPickerSheetProps {
  open: boolean;
  /** The current cover. */
  value: string | null | undefined;
  onClose: () => void;
  /** Saves the choice; null removes the cover. The caller then closes the sheet, or shows the failure. */
  onSelect: (cover: string | null) => Promise<unknown>;
}

const COLUMNS = 5;
const GAP = 8;
const AROUND_PICTURE = 14;
const REMOVE = "__remove__";

/** The covers to choose from, for a program or a day. */
export function CoverPickerSheet(props: CoverPickerSheetProps) {
  const { opening } = useRetainedValue(props.open);
  return <CoverPicker key={opening} {...props} />;
}

function CoverPicker({ open, value, onClose, onSelect }: CoverPickerSheetProps) {
  const { t } = useI18n();
  const [saving, setSaving] = useState<string | null>(null);
  const [gridWidth, setGridWidth] = useState(0);
  const tile = (gridWidth - (COLUMNS - 1) * GAP) / COLUMNS;

  const commit = async (cover: string | null) => {
    if (saving !== null) return;
    setSaving(cover ?? REMOVE);
    await onSelect(cover).catch(() => undefined);
    setSaving(null);
  };

  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={t("app.library.cover.title")} onClose={onClose} />
      <View
        accessibilityRole="radiogroup"
        accessibilityLabel={t("app.library.cover.title")}
        onLayout={({ nativeEvent }) => setGridWidth(nativeEvent.layout.width)}
        className="flex-row flex-wrap"
        style={{ gap: GAP }}
      >
        {gridWidth > 0
          ? COVER_ICONS.map((cover) => (
              <CoverTile
                key={cover.src}
                cover={cover}
                // Rounded down: a fraction of a pixel too much would wrap the last tile of each line.
                size={Math.floor(tile)}
                isChosen={cover.src === value}
                isSaving={cover.src === saving}
                disabled={saving !== null}
                onPress={() => commit(cover.src)}
              />
            ))
          : null}
      </View>
      <Text variant="caption" tone="secondary" className="pt-12">
        {t("app.library.cover.hint")}
      </Text>
      {value || saving === REMOVE ? (
        <Button
          color="error"
          startIcon="ph-trash"
          loading={saving === REMOVE}
          disabled={saving !== null}
          onPress={() => commit(null)}
          className="mt-4 self-start px-0"
        >
          {t("app.library.cover.remove")}
        </Button>
      ) : null}
    </Sheet>
  );
}

interface CoverTileProps {
  cover: CoverIcon;
  size: number;
  isChosen: boolean;
  isSaving: boolean;
  disabled: boolean;
  onPress: () => void;
}

function CoverTile({ cover, size, isChosen, isSaving, disabled, onPress }: CoverTileProps) {
  const { t } = useI18n();
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={t(cover.labelKey)}
      aria-checked={isChosen}
      aria-busy={isSaving}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "items-center justify-center overflow-hidden rounded-12 border-2",
        isChosen ? "border-m-primary bg-m-primary-light" : "border-transparent bg-m-paper",
        disabled && (isSaving ? "opacity-100" : "opacity-40"),
      )}
      style={{ width: size, height: size }}
    >
      <AppImage
        src={cover.src}
        width={size - AROUND_PICTURE}
        height={size - AROUND_PICTURE}
        contentFit="contain"
      />
      {isSaving ? (
        <View className="absolute inset-0 items-center justify-center">
          <View className="absolute inset-0 bg-m-paper opacity-70" />
          <CircularProgress />
        </View>
      ) : null}
    </Pressable>
  );
}
