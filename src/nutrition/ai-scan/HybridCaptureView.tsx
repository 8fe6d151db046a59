import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ContextNoteField } from "./ContextNoteField";
import { FoodScanEntryView } from "./FoodScanEntryView";
import { PhotoPreview } from "./PhotoPreview";
import type { HybridScan } from "./use-hybrid-scan";

export interface HybridCaptureViewProps {
  hybridScan: HybridScan;
  onCapture: () => void;
  onImport: () => void;
  onAnalyze: () => void;
}

/** The photo of a meal and a note, before and during the analysis. */
export function HybridCaptureView({ hybridScan, onCapture, onImport, onAnalyze }: HybridCaptureViewProps) {
  const { t } = useI18n();
  const { photo, note, isAnalyzing } = hybridScan;
  if (isAnalyzing)
    return (
      <View className="gap-16">
        <FoodScanEntryView scanning previewUri={photo?.uri} />
        <Button variant="outlined" fullWidth onPress={hybridScan.cancel}>
          {t("cancel")}
        </Button>
      </View>
    );
  return (
    <View className="gap-20">
      {photo ? (
        <PhotoPreview uri={photo.uri} onRetake={onCapture} onRemove={hybridScan.removePhoto} />
      ) : (
        <FoodScanEntryView onCapture={onCapture} onImport={onImport} />
      )}
      <ContextNoteField note={note} onNoteChange={hybridScan.setNote} disabled={isAnalyzing} />
      <Button
        variant="contained"
        size="large"
        fullWidth
        startIcon="ph-sparkle"
        disabled={!photo && note.trim() === ""}
        onPress={onAnalyze}
      >
        {t(photo ? "mobile.hybridScan.analyzeMeal" : "mobile.hybridScan.findFoods")}
      </Button>
    </View>
  );
}
