import { useState } from "react";
import { View } from "react-native";
import { useClosesWithPage } from "@/frame/page/use-closes-with-page";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Checkbox } from "@/ui/Checkbox";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { PageShownContext } from "@/ui/page-shown";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { countdownLabel, useConfirmCountdown } from "@/ui/use-confirm-countdown";
import { useRetainedValue } from "@/ui/use-retained-value";
import { type PlansChoice, useLeaving } from "./use-leaving";

interface LeaveCoachSheetProps {
  open: boolean;
  coachName: string;
  onClose: () => void;
}

const KEPT_DATA = ["logs", "photos", "profile"] as const;
const PLANS: readonly PlansChoice[] = ["keep", "remove"];
const LOCKED_SECONDS = 30;

/** The sheet in which a client ends the coaching. It stays open afterwards, to tell what has become of the plans. */
export function LeaveCoachSheet(props: LeaveCoachSheetProps) {
  const { shown, opening } = useRetainedValue(props.open);
  return (
    shown && (
      // The sheet doesn't hide with its page: `useClosesWithPage` decides when it closes.
      <PageShownContext value={true}>
        <Leaving key={opening} {...props} />
      </PageShownContext>
    )
  );
}

function Leaving({ open, coachName, onClose }: LeaveCoachSheetProps) {
  const { t } = useI18n();
  const [plans, setPlans] = useState<PlansChoice>("keep");
  const [note, setNote] = useState("");
  const [offers, setOffers] = useState<boolean | null>(null);
  const { state, coach, sentNote, company, acceptedBefore, confirm } = useLeaving(open);
  const acceptsOffers = offers ?? acceptedBefore;
  const isBusy = state === "leaving";
  const hasLeft = state === "left";
  useClosesWithPage({ open, stays: isBusy || hasLeft, onClose });

  const notePlaceholder = t("app.more.leaveCoach.notePlaceholder");
  return (
    <Sheet open={open} onClose={onClose} locked={isBusy}>
      <SheetHead
        title={
          hasLeft
            ? t("app.more.leaveCoach.doneTitle")
            : t("app.more.leaveCoach.title", { name: coach?.name ?? coachName })
        }
        onClose={onClose}
        isUnsaved={state === "asking" && !["", sentNote].includes(note.trim())}
        disabled={isBusy}
      />
      {hasLeft ? (
        <PlansOutcome plans={plans} onClose={onClose} />
      ) : (
        <View className="gap-20">
          <View className="gap-8">
            <Text variant="label">{t("app.more.leaveCoach.staysTitle")}</Text>
            {KEPT_DATA.map((each) => (
              <View key={each} className="flex-row items-center gap-8">
                <Icon n="ph-check" s={18} className="text-brand-text" />
                <Text tone="secondary" className="flex-1">
                  {t(`app.more.leaveCoach.stays.${each}`)}
                </Text>
              </View>
            ))}
          </View>
          <View className="gap-8">
            <Text variant="label">{t("app.more.leaveCoach.plansTitle")}</Text>
            {PLANS.map((each) => (
              <PlansCard key={each} choice={each} isChosen={plans === each} onChoose={setPlans} />
            ))}
          </View>
          {company ? (
            <Checkbox
              checked={acceptsOffers}
              label={t("app.more.companyOffers.leaveOptIn", { company })}
              onChange={setOffers}
            />
          ) : null}
          <TextField
            value={note}
            onChangeText={setNote}
            multiline
            minRows={2}
            disabled={isBusy}
            placeholder={notePlaceholder}
            accessibilityLabel={notePlaceholder}
          />
          <View className="gap-8">
            <LeaveButton
              // Restarts the countdown if the client has another coach by now.
              key={coach?.id}
              open={open}
              isBusy={isBusy}
              onPress={() => void confirm({ plans, note, acceptsOffers })}
            />
            <Button color="inherit" fullWidth disabled={isBusy} onPress={onClose}>
              {t("app.more.leaveCoach.stay")}
            </Button>
          </View>
        </View>
      )}
    </Sheet>
  );
}

interface LeaveButtonProps {
  open: boolean;
  isBusy: boolean;
  onPress: () => void;
}

function LeaveButton({ open, isBusy, onPress }: LeaveButtonProps) {
  const { t } = useI18n();
  const { remainingSeconds, isWaiting } = useConfirmCountdown(open, LOCKED_SECONDS);
  return (
    <Button
      variant="contained"
      color="error"
      size="large"
      fullWidth
      disabled={isWaiting}
      loading={isBusy}
      onPress={onPress}
    >
      {countdownLabel(t("app.more.leaveCoach.confirm"), remainingSeconds, t)}
    </Button>
  );
}

interface PlansCardProps {
  choice: PlansChoice;
  isChosen: boolean;
  onChoose: (choice: PlansChoice) => void;
}

function PlansCard({ choice, isChosen, onChoose }: PlansCardProps) {
  const { t } = useI18n();
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      aria-selected={isChosen}
      onPress={() => onChoose(choice)}
      className={cn(
        "gap-2 rounded-20 border p-14",
        isChosen ? "border-m-primary bg-m-selected" : "border-m-divider",
      )}
    >
      <Text className="font-semibold">{t(`app.more.leaveCoach.plans.${choice}`)}</Text>
      <Text tone="secondary" className="text-14">
        {t(`app.more.leaveCoach.plans.${choice}Hint`)}
      </Text>
    </Pressable>
  );
}

function PlansOutcome({ plans, onClose }: { plans: PlansChoice; onClose: () => void }) {
  const { t } = useI18n();
  return (
    <View className="items-center gap-20 pt-8">
      <Icon n="ph-check-circle" s={56} className="text-brand-text" />
      <Text className="text-center">
        {t(plans === "keep" ? "app.more.leaveCoach.doneKept" : "app.more.leaveCoach.doneRemoved")}
      </Text>
      <Button variant="contained" fullWidth onPress={onClose}>
        {t("common.close")}
      </Button>
    </View>
  );
}
