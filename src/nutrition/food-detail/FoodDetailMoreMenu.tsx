import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import type { Food } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { useReportFood } from "@/hooks/nutrition/library";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useDisclosure } from "@/ui/use-disclosure";

const LONGEST_REASON = 300;

/** What else can be done with a food: its data can be reported as wrong. */
export function FoodDetailMoreMenu({ food }: { food: Food }) {
  const { t, locale } = useI18n();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const { isOpen: isReporting, open: openReport, close: closeReport } = useDisclosure();
  const [reason, setReason] = useState("");
  const report = useReportFood({
    onSuccess: () => toast.success(t("app.foodDetail.reportThanks")),
    onError: (error) => toast.error(failureText(error, t("app.foodDetail.reportFailed"))),
  });

  const send = () =>
    report.mutate(
      { id: String(food.id), reason },
      {
        onSuccess: () => {
          closeReport();
          setReason((now) => (now === reason ? "" : now));
        },
      },
    );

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
            onPress: () => openReport(true),
          },
        ]}
      />
      <Sheet open={isReporting} onClose={closeReport}>
        <SheetHead title={t("app.foodDetail.reportWrongData")} onClose={closeReport} />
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
            isIrreversible
            variant="contained"
            size="large"
            fullWidth
            disabled={report.isPending}
            onPress={send}
          >
            {t(report.isPending ? "loading" : "app.foodDetail.reportSend")}
          </Button>
        </View>
      </Sheet>
    </>
  );
}
