import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Alert } from "../Alert";
import { useBackStep } from "../sheet/use-back-step";
import { Text } from "../Text";
import { TextField } from "../TextField";
import { useRetainedValue } from "../use-retained-value";
import { AdminButton } from "./AdminButton";
import { AdminModal } from "./AdminModal";
import { EffectList } from "./EffectList";

interface DeletableCompany {
  name?: string | null;
  coachCount?: number | null;
  clientCount?: number | null;
}

export interface CompanyDeleteDialogProps {
  /** The record itself, see `useRetainedValue`. */
  company: DeletableCompany | null | undefined;
  open: boolean;
  onClose: () => void;
  /** Called with the company's name as it is stored: the server compares it with its own. */
  onConfirm: (name: string) => void;
  isDeleting: boolean;
}

const EFFECTS = [
  "adminx.deleteCompanyEffectPlans",
  "adminx.deleteCompanyEffectRoutines",
  "adminx.deleteCompanyEffectLogs",
  "adminx.deleteCompanyEffectInvites",
  "adminx.deleteCompanyEffectIrreversible",
] as const;

function Effects({ company: { name, coachCount, clientCount } }: { company: DeletableCompany }) {
  const { t } = useI18n();
  const lines = [
    t("adminx.deleteCompanyEffectCoaches", { count: coachCount ?? 0 }),
    t("adminx.deleteCompanyEffectClients", { count: clientCount ?? 0 }),
    ...EFFECTS.map((key) => t(key)),
  ];
  return (
    <>
      <Alert severity="error" title={t("adminx.deleteCompanyWarningLead", { name: name ?? "" })}>
        {t("adminx.deleteCompanyWarningBody")}
      </Alert>
      <EffectList lines={lines} />
    </>
  );
}

interface TypedNameProps {
  name: string;
  typed: string;
  onChange: (typed: string) => void;
  onBack: (() => void) | undefined;
  isWrong: boolean;
}

function TypedName({ name, typed, onChange, onBack, isWrong }: TypedNameProps) {
  const { t } = useI18n();
  useBackStep(onBack);
  return (
    <>
      <Text tone="secondary">{t("adminx.deleteCompanyTypePrompt", { name })}</Text>
      <TextField
        label={t("adminx.deleteCompanyTypeLabel")}
        value={typed}
        onChangeText={onChange}
        placeholder={name}
        size="small"
        autoFocus
        autoComplete="off"
        autoCorrect={false}
        autoCapitalize="none"
        error={isWrong && t("adminx.deleteCompanyNameMismatch")}
      />
    </>
  );
}

/** Without invisible characters: a pasted name may contain direction marks, which nobody can type. */
const visible = (name: string): string => name.replace(/\p{Cf}/gu, "").trim();

type QuestionProps = Omit<CompanyDeleteDialogProps, "company"> & { company: DeletableCompany };

function Question({ company, open, onClose, onConfirm, isDeleting }: QuestionProps) {
  const { t } = useI18n();
  const [isWarned, setIsWarned] = useState(false);
  const [typed, setTyped] = useState("");
  const stored = company.name ?? "";
  const isSame = visible(typed) === visible(stored);
  const back = () => setIsWarned(false);
  if (!isWarned)
    return (
      <AdminModal
        open={open}
        onClose={onClose}
        title={t("adminx.deleteCompanyStep1Title")}
        footer={
          <View className="flex-row gap-10">
            <AdminButton onPress={onClose}>{t("cancel")}</AdminButton>
            <AdminButton variant="destructive" onPress={() => setIsWarned(true)}>
              {t("adminx.deleteCompanyContinue")}
            </AdminButton>
          </View>
        }
      >
        <Effects company={company} />
      </AdminModal>
    );
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      title={t("adminx.deleteCompanyStep2Title")}
      footer={
        <View className="flex-row gap-10">
          <AdminButton disabled={isDeleting} onPress={back}>
            {t("adminx.deleteCompanyBack")}
          </AdminButton>
          <AdminButton
            variant="destructive"
            disabled={!isSame || isDeleting}
            onPress={() => onConfirm(stored)}
          >
            {t(isDeleting ? "loading" : "adminx.deleteCompanyConfirm")}
          </AdminButton>
        </View>
      }
    >
      <TypedName
        name={stored.trim()}
        typed={typed}
        onChange={setTyped}
        onBack={isDeleting ? undefined : back}
        isWrong={typed.trim() !== "" && !isSame}
      />
    </AdminModal>
  );
}

/** Confirms the deletion of a company in two steps: a warning with the consequences, then its name has to be typed. */
export function CompanyDeleteDialog({ company, open, ...rest }: CompanyDeleteDialogProps) {
  // Each opening begins with the warning and an empty field.
  const { shown, opening } = useRetainedValue(open && company);
  return shown && <Question key={opening} company={shown} open={open} {...rest} />;
}
