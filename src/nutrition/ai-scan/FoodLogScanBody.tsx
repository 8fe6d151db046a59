import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { mealInsightFor } from "@/domain/nutrition/meal-insights";
import type { FoodScanResult } from "@/domain/nutrition/records";
import { asArray, unwrap } from "@/domain/replies";
import { useScanFoodText } from "@/hooks/nutrition/food-scan";
import { useMacroGoalWatch } from "@/hooks/nutrition/macro-goal-watch";
import { useI18n } from "@/i18n/provider";
import { currentlyOnline } from "@/platform/network";
import { type PickedImage, pickImageFromLibrary } from "@/platform/pictures/photo-picker";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { toast } from "@/ui/notices/toast";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { FoodStepGate } from "../food-log/FoodStepGate";
import type { FoodStepProps } from "../food-log/food-step";
import { useFoodLogFlow } from "../food-log/use-food-log-flow";
import { FoodTextComposer } from "./FoodTextComposer";
import { HybridCaptureView } from "./HybridCaptureView";
import { type ConfirmedMeal, MealBreakdownView } from "./MealBreakdownView";
import { MealCameraScreen } from "./MealCameraScreen";
import { toastFoodScanFailure } from "./scan-failure";
import { useCallbackWhileMounted } from "./use-callback-while-mounted";
import { useHybridScan } from "./use-hybrid-scan";

export interface FoodLogScanBodyProps extends FoodStepProps {
  mode?: "scan" | "voice";
  /** Opens the camera, or starts the dictation, once when the step opens. */
  initialCapture?: boolean;
  initialListen?: boolean;
  /** Called when the initial action has started, so that it isn't repeated. */
  onInitialActionStarted?: () => void;
  onSlotChange?: (slot: string) => void;
  onSwitchToVoice?: () => void;
  /** Called when the camera is closed without a photo. */
  onCancel?: () => void;
}

const CAPTURE_AFTER_MS = 250;

const hasFoods = (result: FoodScanResult | null | undefined): boolean => asArray(result?.items).length > 0;

/** Logs a meal from its photo or from a sentence about it. */
export const FoodLogScanBody = (step: FoodLogScanBodyProps) => (
  <FoodStepGate>
    <MealScan {...step} />
  </FoodStepGate>
);

/** Opens the camera once, a moment after the step has come into view. */
function useInitialCapture(isWanted: boolean, capture: () => void) {
  const isDone = useRef(false);
  const start = useEffectEvent(capture);
  useEffect(() => {
    if (!isWanted || isDone.current) return;
    isDone.current = true;
    const timer = setTimeout(() => start(), CAPTURE_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isWanted]);
}

function MealScan({
  slot,
  mode = "scan",
  initialCapture = false,
  initialListen = false,
  onInitialActionStarted,
  onSlotChange,
  onSwitchToVoice,
  onCancel,
  onDone,
}: FoodLogScanBodyProps) {
  const { t, locale } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const hybridScan = useHybridScan({ locale });
  const { photo } = hybridScan;
  const flow = useFoodLogFlow({ slot });
  const { eaten, targets } = useMacroGoalWatch();
  const textScan = useScanFoodText();
  const [described, setDescribed] = useState<FoodScanResult | null>(null);
  const [isLogging, setIsLogging] = useState(false);
  const [isCameraOpen, setIsCameraOpen] = useState(mode === "scan");
  useInitialCapture(initialCapture, () => {
    onInitialActionStarted?.();
    setIsCameraOpen(true);
  });

  const takePhoto = (picked: PickedImage) => {
    // A refused picture leaves the camera open: the next one is a tap away.
    if (hybridScan.choosePhoto(picked)) setIsCameraOpen(false);
    else toast.error(t("app.searchSheet.scan.invalidFile"));
  };
  const importPhoto = async () => {
    try {
      const picked = await pickImageFromLibrary();
      if (picked) takePhoto(picked);
    } catch {
      toast.error(t("app.searchSheet.scan.invalidFile"));
    }
  };

  const analyzePhoto = async () => {
    if (!currentlyOnline()) {
      toast.error(t("mobile.hybridScan.offline"));
      return;
    }
    try {
      const found = await hybridScan.analyze();
      if (found && !hasFoods(found)) toast.error(t("mobile.hybridScan.unreadable"));
    } catch (error) {
      toastFoodScanFailure(error, t);
    }
  };

  const showDescribed = useCallbackWhileMounted((found: FoodScanResult | null) => {
    setDescribed(found);
    if (!hasFoods(found)) toast.error(t("foodSearch.empty"));
  });
  const tellFailure = useCallbackWhileMounted((error: unknown) => toastFoodScanFailure(error, t, true));
  const isLookingUp = useRef(false);
  const analyzeText = async (text: string) => {
    // Ignores a double tap: the second response would overwrite corrections made after the first.
    if (isLookingUp.current) return;
    isLookingUp.current = true;
    try {
      const answer = await textScan.mutateAsync({ text, locale });
      showDescribed(unwrap(answer) ?? null);
    } catch (error) {
      tellFailure(error);
    } finally {
      isLookingUp.current = false;
    }
  };

  const log = async ({ totals, ...meal }: ConfirmedMeal) => {
    setIsLogging(true);
    const insight = mealInsightFor({ meal: totals, eatenBefore: eaten, targets });
    const insightMessage = insight ? t(`mobile.${insight.messageKey}`, insight.params) : "";
    const isLogged = await flow.logScanItems({ ...meal, insightMessage });
    setIsLogging(false);
    if (isLogged) onDone();
  };

  const result = [hybridScan.result, described].find(hasFoods);
  // With a result, `MealBreakdownView` guards against losing changes itself.
  useUnsaved(photo !== null && !result);
  if (result) {
    const { remainingScansToday: remaining, dailyScanLimit: limit } = result;
    const isCounted = typeof remaining === "number" && typeof limit === "number";
    return (
      <MealBreakdownView
        result={result}
        photoUri={result === hybridScan.result ? photo?.uri : ""}
        logging={isLogging}
        mealSlots={flow.mealSlots}
        plansLoading={flow.plansLoading}
        fallbackMealTiming={slot || flow.defaultSlot}
        onSlotChange={onSlotChange}
        loggedIds={flow.loggedIds}
        remark={isCounted ? t("mobile.hybridScan.scansLeftToday", { remaining, limit }) : undefined}
        onConfirm={log}
        onDone={onDone}
      />
    );
  }

  const scroll = {
    className: "flex-1",
    showsVerticalScrollIndicator: false,
    contentContainerStyle: { paddingBottom: bottom + 16 },
  };
  if (mode === "voice")
    return (
      <SheetScroll {...scroll}>
        <FoodTextComposer
          layout="voice"
          busy={textScan.isPending}
          autoListen={initialListen}
          onAutoListenStarted={onInitialActionStarted}
          onSubmit={analyzeText}
        />
      </SheetScroll>
    );

  const openCamera = () => setIsCameraOpen(true);
  return (
    <>
      <SheetScroll {...scroll}>
        {photo ? (
          <HybridCaptureView
            hybridScan={{
              ...hybridScan,
              removePhoto: () => {
                hybridScan.removePhoto();
                openCamera();
              },
            }}
            onCapture={openCamera}
            onImport={importPhoto}
            onAnalyze={analyzePhoto}
          />
        ) : null}
      </SheetScroll>
      <MealCameraScreen
        open={isCameraOpen}
        onClose={() => {
          setIsCameraOpen(false);
          if (!photo) onCancel?.();
        }}
        onCapture={takePhoto}
        onImport={importPhoto}
        onVoice={() => {
          setIsCameraOpen(false);
          onSwitchToVoice?.();
        }}
      />
    </>
  );
}
