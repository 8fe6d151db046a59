import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";

const TILE = 52;
const PICTURE = 40;

interface CoverTileProps {
  cover: string | null | undefined;
  disabled?: boolean;
  onPress: () => void;
  className?: string;
}

/** The cover of a program or a day, to be changed. */
export function CoverTile({ cover, disabled, onPress, className }: CoverTileProps) {
  const { t } = useI18n();
  return (
    <Pressable
      accessibilityLabel={t("app.library.cover.change")}
      disabled={disabled}
      onPress={onPress}
      className={cn("items-center justify-center rounded-12 bg-m-paper", className)}
      style={{ width: TILE, height: TILE }}
    >
      {cover ? (
        <AppImage src={cover} width={PICTURE} height={PICTURE} contentFit="contain" />
      ) : (
        <Icon n="ph-image" s={22} className="text-m-muted" />
      )}
    </Pressable>
  );
}
