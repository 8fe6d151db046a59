import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import type { Food } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { CameraPreview, useCameraPermission } from "@/platform/pictures/camera";
import { AppModal } from "@/ui/AppModal";
import { cn } from "@/ui/cn";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";
import { semanticColor } from "@/ui/theme/tokens";
import { AskForCamera } from "./AskForCamera";
import { CameraHead } from "./CameraHead";
import { ScanFailurePanel } from "./ScanFailurePanel";
import { type FoundFood, useBarcodeLookup } from "./use-barcode-lookup";

// Elements over the camera picture must be visible on a white background, too.
const FRAME = {
  width: 280,
  height: 170,
  borderWidth: 3,
  borderRadius: 16,
  boxShadow: "0px 0px 3px #00000080",
};
const CAPTION = "rounded-full bg-black/40 px-14 py-8";

export interface BarcodeScannerScreenProps {
  open: boolean;
  onClose: () => void;
  /** The scanner stays open until the caller closes it. */
  onFound: (food: Food, found: FoundFood) => void;
  /** Offered for a product that isn't found. */
  onAddManually?: (code: string) => void;
}

/** Reads the code of a product and finds its food. */
export function BarcodeScannerScreen(props: BarcodeScannerScreenProps) {
  return (
    <AppModal open={props.open} animation="slide" onBack={props.onClose}>
      <Scanner {...props} />
    </AppModal>
  );
}

/** Remounted at each opening, so that it begins with the torch off and no code read. */
function Scanner({ open, onClose, onFound, onAddManually }: BarcodeScannerScreenProps) {
  const { t } = useI18n();
  const { permission, ask } = useCameraPermission(open);
  const { read, isBusy, failure, scanAgain } = useBarcodeLookup(open, onFound);
  const [hasTorch, setHasTorch] = useState(false);
  const isAllowed = Boolean(permission?.granted);
  return (
    <View className="flex-1 bg-black">
      {isAllowed ? <CameraPreview readsCodes torch={hasTorch && open} onCode={read} /> : null}
      {permission && !isAllowed ? (
        <AskForCamera what="barcodeScanner" onAsk={permission.canAskAgain ? ask : undefined} />
      ) : null}
      {isAllowed ? <Aim isBusy={isBusy} /> : null}
      <CameraHead title={t("mobile.barcodeScanner.title")} onClose={onClose}>
        <IconButton
          n="ph-flashlight"
          size={44}
          accessibilityLabel={t("mobile.barcodeScanner.torch")}
          accessibilityState={{ selected: hasTorch }}
          disabled={!isAllowed}
          onPress={() => setHasTorch(!hasTorch)}
          className={cn(hasTorch ? "bg-black/70" : "bg-black/40")}
          iconClassName="text-white"
        />
      </CameraHead>
      {failure ? (
        <ScanFailurePanel failure={failure} onScanAgain={scanAgain} onAddManually={onAddManually} />
      ) : null}
    </View>
  );
}

function Aim({ isBusy }: { isBusy: boolean }) {
  const { t } = useI18n();
  return (
    <View pointerEvents="none" className="absolute inset-0 items-center justify-center gap-16">
      <View style={[FRAME, { borderColor: isBusy ? semanticColor("brand") : "#ffffff" }]} />
      <View className={cn("flex-row items-center gap-8", CAPTION)} accessibilityLiveRegion="polite">
        {isBusy ? <ActivityIndicator size="small" color="#ffffff" /> : null}
        <Text tone="inherit" className="text-15 text-white">
          {t(isBusy ? "mobile.barcodeScanner.lookingUp" : "mobile.barcodeScanner.hint")}
        </Text>
      </View>
    </View>
  );
}
