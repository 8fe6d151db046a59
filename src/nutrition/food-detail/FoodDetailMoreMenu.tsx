import { useState } from "react";
import { View } from "react-native";
import type { Food } from "@/domain/records";
import { localizedName } from "@/domain/replies";
import { failureText } from "@/hooks/failure-text";
import { useReportFood } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";

const LONGEST_REASON = 300;

/** What else can be done with a food: its data can be reported as wrong. */
export function FoodDetailMoreMenu({ food }: { food: Food }) {
  const { t, locale } = useI18n();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const [isReporting, setIsReporting] = useState(false);
  const [reason, setReason] = useState("");
  const report = useReportFood({
    onSuccess: () => {
      setIsReporting(false);
      setReason("");
      toast.success(t("app.foodDetail.reportThanks"));
    },
    onError: (error) => toast.error(failureText(error, t("app.foodDetail.reportFailed"))),
  });

  return (
    <>
      <IconButton
        n="ph-dots-three"
        s={20}
        accessibilityLabel={t("common.more")}
        onPress={() => setIsMenuOpen(true)}
      />
      <Menu
        open={isMenuOpen}
        onClose={() => setIsMenuOpen(false)}
        title={localizedName(food.name, locale)}
        items={[
          {
            value: "report",
            label: t("app.foodDetail.reportWrongData"),
            icon: "ph-flag",
            onPress: () => setIsReporting(true),
          },
        ]}
      />
      <Sheet open={isReporting} onClose={() => setIsReporting(false)}>
        <SheetHead title={t("app.foodDetail.reportWrongData")} onClose={() => setIsReporting(false)} />
        <View className="gap-12">
          <Text>{t("app.foodDetail.reportPrompt")}</Text>
          <TextField
            value={reason}
            onChangeText={setReason}
            multiline
            minRows={3}
            maxLength={LONGEST_REASON}
            accessibilityLabel={t("app.foodDetail.reportPrompt")}
          />
          <Button
            variant="contained"
            size="large"
            fullWidth
            disabled={report.isPending}
            onPress={() => report.mutate({ id: String(food.id), reason })}
          >
            {t(report.isPending ? "loading" : "app.foodDetail.reportSend")}
          </Button>
        </View>
      </Sheet>
    </>
  );
}
