import { View } from "react-native";
import type { GENERIC } from "@/frame/shell-state";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { DialogActions } from "./DialogActions";
import { DialogTitle } from "./DialogTitle";

type InfoBodyProps = (typeof GENERIC)[number] & { onClose: () => void };

/** An explanation without any input. */
export function InfoBody({ id, icon, onClose }: InfoBodyProps) {
  const { t } = useI18n();
  return (
    <>
      <View className="pb-8">
        <Icon n={icon} s={28} className="text-brand-text" />
      </View>
      <DialogTitle>{t(`app.dialog.generic.${id}.title`)}</DialogTitle>
      <Text tone="secondary">{t(`app.dialog.generic.${id}.body`)}</Text>
      <DialogActions>
        <Button variant="contained" size="large" fullWidth onPress={onClose}>
          {t("app.dialog.common.done")}
        </Button>
      </DialogActions>
    </>
  );
}
