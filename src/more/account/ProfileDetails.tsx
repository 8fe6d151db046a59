import type { ReactNode } from "react";
import { View } from "react-native";
import { unwrap } from "@/domain/replies";
import { useMe } from "@/hooks/me";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { ListGroup } from "@/ui/ListGroup";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { AvatarPicker } from "./AvatarPicker";
import { FieldEditorDialog } from "./FieldEditorDialog";
import { ProfileRow } from "./ProfileRow";
import { entryOf, shownEntry } from "./profile-entry";
import { PROFILE_FIELD_GROUPS, type ProfileField } from "./profile-fields";
import { useSaveField } from "./use-save-field";

interface GroupProps {
  title: string;
  /** Below the card. */
  note?: string;
  children: ReactNode;
}

const Group = ({ title, note, children }: GroupProps) => (
  <View className="gap-8">
    <Text accessibilityRole="header" tone="secondary" className="px-4 font-medium text-13">
      {title}
    </Text>
    <ListGroup>{children}</ListGroup>
    {note ? (
      <Text tone="secondary" className="px-4 text-12">
        {note}
      </Text>
    ) : null}
  </View>
);

interface ProfileDetailsProps {
  /** The profile is visible; it is only fetched then. */
  active: boolean;
  onChangePassword: () => void;
}

/** The user's personal data, and those from which the targets are calculated. Each row is edited by itself. */
export function ProfileDetails({ active, onChangePassword }: ProfileDetailsProps) {
  const { t } = useI18n();
  const me = useMe({ enabled: active });
  const profile = useNutritionProfile({ enabled: active });
  const { failures, isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ me, profile });
  const { opened: edited, open: edit, close: closeEditor } = useDisclosure<ProfileField>();
  const { saveField, saving } = useSaveField();

  const records = { user: unwrap(me.data), nutrition: unwrap(profile.data) };
  const { user } = records;
  const failure = (
    <LoadFailed text={t("app.soloPlan.loadError")} onRetry={() => void retry()} retrying={isRetrying} />
  );
  if (failures.me) return failure;
  if (isUnknown && !isFailed)
    return (
      <Text tone="secondary" className="py-40 text-center">
        {t("app.dialog.profile.loading")}
      </Text>
    );

  const save = async (value: string | number | null) => {
    if (edited && (await saveField(edited, value))) closeEditor();
  };
  const row = (field: ProfileField) => {
    const value = shownEntry(field, entryOf(field, records), t);
    return (
      <ProfileRow
        key={field.key}
        label={t(field.labelKey)}
        value={value || t("app.profile.notSet")}
        muted={!value}
        onPress={() => edit(field)}
      />
    );
  };
  const [personal, ...ofBody] = PROFILE_FIELD_GROUPS;

  return (
    <View className="gap-22">
      <View className="items-center gap-4">
        <AvatarPicker name={user?.name} imageUrl={user?.image} />
        <Text className="mt-4 text-center font-bold text-22">{user?.name}</Text>
        <Text tone="secondary" className="text-center text-13">
          {user?.email}
        </Text>
      </View>
      <Group title={t(personal.titleKey)}>{personal.fields.map(row)}</Group>
      {failures.profile
        ? failure
        : ofBody.map(({ titleKey, fields }) => (
            <Group key={titleKey} title={t(titleKey)}>
              {fields.map(row)}
            </Group>
          ))}
      <Group title={t("app.profile.groups.account")} note={t("app.profile.emailNote")}>
        <ProfileRow label={t("app.dialog.profile.email")} value={user?.email ?? ""} />
        <ProfileRow label={t("app.dialog.profile.changePassword")} value="" onPress={onChangePassword} />
      </Group>
      {edited ? (
        <FieldEditorDialog
          key={edited.key}
          field={edited}
          initialValue={entryOf(edited, records)}
          saving={saving}
          onCancel={closeEditor}
          onSave={(value) => void save(value)}
        />
      ) : null}
    </View>
  );
}
