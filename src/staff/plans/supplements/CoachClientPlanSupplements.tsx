import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import type { PlanSupplement, Supplement } from "@/domain/nutrition/records";
import { localizedDosage, supplementTimingLabel } from "@/domain/nutrition/supplement-timings";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import { asArray, listNamed, localizedName } from "@/domain/replies";
import { useBusyIds } from "@/hooks/busy-ids";
import {
  useAddPlanSupplement,
  useAssignSupplementTemplate,
  usePlanSupplements,
  useRemovePlanSupplement,
  useSupplementTemplates,
} from "@/hooks/nutrition/plan-supplements";
import { useQueryStatus } from "@/hooks/query-status";
import { useSaSupplements } from "@/hooks/staff/catalogue";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { ButtonRow } from "@/ui/ButtonRow";
import { LoadFailed } from "@/ui/LoadFailed";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { RowName } from "@/ui/row-name";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { CategoryTile } from "./CategoryTile";
import { CATALOGUE, CoachSupplementPickerModal } from "./CoachSupplementPickerModal";

interface PlanEntryCardProps {
  entry: PlanSupplement;
  supplement: Supplement | null | undefined;
  isPending: boolean;
  onRemove: () => void;
}

function PlanEntryCard({ entry, supplement, isPending, onRemove }: PlanEntryCardProps) {
  const { t, locale } = useI18n();
  const timing = entry.timing ? supplementTimingLabel(t, entry.timing) : "";
  const name = localizedName(supplement?.name, locale) || entry.supplementId;
  return (
    <View className="flex-row items-center gap-12 rounded-12 border border-m-divider p-12">
      <CategoryTile round category={supplement?.category} />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-semibold text-15">
          {name}
        </Text>
        <Text tone="secondary" numberOfLines={2} className="text-13">
          {factsOnOneLine([localizedDosage(entry.dosage, t), timing]) || t("coach.planSupplements.noDose")}
        </Text>
      </View>
      <RowName value={name}>
        <AdminIconButton
          icon="ph-trash"
          label={t("delete")}
          variant="ghost"
          tone="danger"
          isIrreversible
          disabled={isPending}
          onPress={onRemove}
        />
      </RowName>
    </View>
  );
}

/** Supplements by id, for plan entries that come without the nested `supplement`. */
function useNamedSupplements(enabled: boolean): ReadonlyMap<string | undefined, Supplement> {
  const catalogue = useSaSupplements(CATALOGUE, { enabled });
  const own = useSaSupplements({ ...CATALOGUE, scope: "mine" }, { enabled });
  const all = [...supplementListFrom(catalogue.data), ...supplementListFrom(own.data)];
  return new Map(all.map((supplement) => [supplement.id, supplement]));
}

interface CoachClientPlanSupplementsProps {
  clientId: string;
  enabled?: boolean;
}

/** A client's supplement plan. */
export function CoachClientPlanSupplements({ clientId, enabled = true }: CoachClientPlanSupplementsProps) {
  const { t, locale } = useI18n();
  const plan = usePlanSupplements({ clientId }, { enabled: enabled && clientId !== "" });
  const templateList = useSupplementTemplates({ enabled });
  const planStatus = useQueryStatus({ plan });
  const templateStatus = useQueryStatus({ templateList });
  const entries = listNamed(plan.data, "supplements");
  const touches = usePointerEventsOnceSeen(entries.map(({ id }) => id).join());
  const templates = asArray(templateList.data);
  const named = useNamedSupplements(enabled && entries.some(({ supplement }) => !supplement));
  const [isPicking, setIsPicking] = useState(false);
  const [isChoosing, setIsChoosing] = useState(false);
  const { isBusy, during } = useBusyIds();
  const { mutateAsync: sendNew } = useAddPlanSupplement();
  const { mutateAsync: sendRemoval } = useRemovePlanSupplement();
  const application = useAssignSupplementTemplate({
    onSuccess: () => toast.success(t("supplementPlan.templates.applied")),
    onError: (error) => toast.error(failureText(error, t("supplementPlan.saveFailed"))),
  });

  /** Buttons stay disabled until the refetched plan shows the change. */
  const write = async (id: string, send: () => Promise<unknown>, failed: string): Promise<boolean> => {
    const sendAndRefetch = async () => {
      await send();
      await plan.refetch({ cancelRefetch: false });
    };
    const isWritten = await during(id, sendAndRefetch()).then(
      () => true,
      () => false,
    );
    if (!isWritten) toast.error(failed);
    return isWritten;
  };
  const add = async ({ id, name, dosage, timing }: Supplement): Promise<boolean> => {
    if (!id) return false;
    const entry = { clientId, supplementId: id, dosage: dosage || undefined, timing: timing || undefined };
    const send = async () => {
      await sendNew(entry);
      toast.success(t("coach.planSupplements.addedToast", { name: localizedName(name, locale) || id }));
    };
    return write(id, send, t("coach.planSupplements.addError"));
  };
  const remove = async (supplementId: string | undefined): Promise<boolean> => {
    if (!supplementId) return false;
    const id = entries.find((entry) => entry.supplementId === supplementId)?.id;
    return write(
      supplementId,
      () => sendRemoval({ clientId, supplementId, id }),
      t("coach.planSupplements.removeError"),
    );
  };

  if (planStatus.isFailed)
    return (
      <LoadFailed
        text={t("coach.planSupplements.loadError")}
        onRetry={() => void planStatus.retry()}
        retrying={planStatus.isRetrying}
      />
    );
  if (planStatus.isUnknown) return <Text tone="secondary">{t("loading")}</Text>;
  return (
    <View className="gap-12">
      {entries.length === 0 ? (
        <Text tone="secondary">{t("coach.planSupplements.empty")}</Text>
      ) : (
        <View pointerEvents={touches} className="gap-8">
          {entries.map((entry) => (
            <PlanEntryCard
              key={entry.id ?? entry.supplementId}
              entry={entry}
              supplement={entry.supplement ?? named.get(entry.supplementId)}
              isPending={isBusy(entry.supplementId ?? "")}
              onRemove={() => void remove(entry.supplementId)}
            />
          ))}
        </View>
      )}
      <ButtonRow>
        <AdminButton
          variant="primary"
          size="sm"
          startIcon="ph-plus"
          className="px-8"
          onPress={() => setIsPicking(true)}
        >
          {t("coach.planSupplements.pick")}
        </AdminButton>
        {templates.length > 0 ? (
          <AdminButton
            size="sm"
            startIcon="ph-copy"
            className="px-8"
            disabled={application.isPending}
            onPress={() => setIsChoosing(true)}
          >
            {t(application.isPending ? "loading" : "supplementPlan.templates.apply")}
          </AdminButton>
        ) : null}
      </ButtonRow>
      {templateStatus.isFailed ? (
        <LoadFailed
          text={t("supplementPlan.templates.loadError")}
          onRetry={() => void templateStatus.retry()}
          retrying={templateStatus.isRetrying}
        />
      ) : null}
      <Menu
        open={isChoosing}
        onClose={() => setIsChoosing(false)}
        title={t("supplementPlan.templates.apply")}
        items={templates.map(({ id = "", name, supplements }) => ({
          value: id,
          label: `${name ?? ""} · ${asArray(supplements).length}`,
          isIrreversible: true,
          onPress: () => application.mutate({ templateId: id, clientId }),
        }))}
      />
      <CoachSupplementPickerModal
        open={isPicking}
        onClose={() => setIsPicking(false)}
        assignedIds={new Set(entries.flatMap(({ supplementId }) => supplementId ?? []))}
        isBusy={isBusy}
        onAdd={add}
        onRemove={({ id }) => remove(id)}
      />
    </View>
  );
}
