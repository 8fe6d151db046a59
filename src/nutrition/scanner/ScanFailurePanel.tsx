import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { ScanFailure } from "./use-barcode-lookup";

interface ScanFailurePanelProps {
  failure: ScanFailure;
  onScanAgain: () => void;
  onAddManually?: (code: string) => void;
}

/** Why a code led to no food, and what can be done next. */
export function ScanFailurePanel({ failure, onScanAgain, onAddManually }: ScanFailurePanelProps) {
  const { t } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const addManually = failure.canAddManually ? onAddManually : undefined;
  return (
    <View
      accessibilityRole="alert"
      className="absolute inset-x-0 bottom-0 gap-12 bg-black/75 px-20 pt-20"
      style={{ paddingBottom: bottom + 24 }}
    >
      <Text tone="inherit" className="text-center font-bold text-16 text-white">
        {t(failure.messageKey)}
      </Text>
      {addManually ? (
        <Text tone="inherit" className="text-center text-14 text-white">
          {t("mobile.barcodeScanner.notFoundHint")}
        </Text>
      ) : null}
      <View className="flex-row justify-center gap-12">
        <Button
          variant="outlined"
          onPress={onScanAgain}
          className="flex-1 border border-white bg-transparent px-12"
          labelClassName="text-white"
        >
          {t("mobile.barcodeScanner.tryAgain")}
        </Button>
        {addManually ? (
          <Button variant="contained" onPress={() => addManually(failure.code)} className="flex-1 px-12">
            {t("mobile.barcodeScanner.addManually")}
          </Button>
        ) : null}
      </View>
    </View>
  );
}
