import { View } from "react-native";
import { filterFields } from "@/domain/filter-fields";
import { typedFigure } from "@/domain/numbers";
import { asArray } from "@/domain/replies";
import type { CoachPackage } from "@/domain/staff/records";
import { useRecordForm } from "@/hooks/record-form";
import {
  useCoachPackages,
  useCreateCoachPackage,
  useUpdateCoachPackage,
} from "@/hooks/staff/coach-dashboard";
import { useI18n } from "@/i18n/provider";
import { Checkbox } from "@/ui/Checkbox";
import { currencyDecimals, typedAmountExample } from "@/ui/forms/money";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Field, Label } from "@/ui/staff/Field";
import { Input } from "@/ui/staff/Input";
import { useSaving } from "../../directory/use-saving";

const NEW_PACKAGE = { name: "", sessions: "4", price: "", description: "", isPopular: false };

const draftOf = (one: CoachPackage): typeof NEW_PACKAGE => ({
  name: one.name ?? "",
  sessions: String(one.sessions ?? ""),
  price: String(one.price ?? ""),
  description: one.description ?? "",
  isPopular: Boolean(one.isPopular),
});

interface PackageEditorProps {
  open: boolean;
  onClose: () => void;
  /** Null for a new package. */
  edited: CoachPackage | null;
}

/** Creates a package of sessions, or changes one. Needs a new `key` for each opening. */
export function PackageEditor({ open, onClose, edited }: PackageEditorProps) {
  const { t } = useI18n();
  // From the refetched list, as it may be changed elsewhere while the form is open.
  const packages = asArray(useCoachPackages().data);
  const stored = edited && (packages.find(({ id }) => id === edited.id) ?? edited);
  const form = useRecordForm(stored && draftOf(stored), NEW_PACKAGE);
  const { fields, change } = form;
  const create = useCreateCoachPackage();
  const update = useUpdateCoachPackage();
  const { isSaving, save } = useSaving({ onClose });

  const name = fields.name.trim();
  const sessions = typedFigure(fields.sessions, 2);
  const price = typedFigure(fields.price, currencyDecimals());
  const hasSessions = Boolean(sessions);

  const send = () => {
    const { description, isPopular } = fields;
    // `satisfies` reports a forgotten form field, which would never be saved.
    const body = {
      name,
      sessions: sessions ?? 0,
      price: price ?? 0,
      description: description.trim(),
      isPopular,
    } satisfies Record<keyof typeof fields, unknown>;
    return form.send({
      make: () => create.mutateAsync(body),
      change: (changes) =>
        update.mutateAsync({
          ...filterFields(body, (field) => field in changes),
          id: edited?.id ?? "",
        }),
    });
  };

  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      isSaving={isSaving}
      isUnsaved={form.isChanged}
      title={t(edited ? "coach.payments.editPackage" : "coach.payments.newPackage")}
      footer={
        <View className="flex-row gap-10">
          <AdminButton variant="ghost" onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton
            variant="primary"
            disabled={isSaving || !name || !hasSessions || price === undefined}
            onPress={() => void save(send)}
          >
            {t(isSaving ? "loading" : "save")}
          </AdminButton>
        </View>
      }
    >
      <Field>
        <Label>{t("coach.payments.packageName")}</Label>
        <Input value={fields.name} onChangeText={(text) => change({ name: text })} />
      </Field>
      <View className="flex-row gap-10">
        <Field className="min-w-0 flex-1">
          <Label>{t("adminx.sessions")}</Label>
          <Input
            inputMode="numeric"
            value={fields.sessions}
            onChangeText={(text) => change({ sessions: text })}
            error={fields.sessions !== "" && !hasSessions && t("coach.settings.notANumber")}
          />
        </Field>
        <Field className="min-w-0 flex-1">
          <Label>{t("adminx.price")}</Label>
          <Input
            inputMode="decimal"
            value={fields.price}
            onChangeText={(text) => change({ price: text })}
            error={price === undefined && t("billing.amountExample", { example: typedAmountExample() })}
            suffix="EUR"
          />
        </Field>
      </View>
      <Field>
        <Label>{t("coach.payments.description")}</Label>
        <Input value={fields.description} onChangeText={(description) => change({ description })} />
      </Field>
      <Checkbox
        label={t("coach.payments.markPopular")}
        checked={fields.isPopular}
        onChange={(isPopular) => change({ isPopular })}
      />
    </AdminDrawer>
  );
}
