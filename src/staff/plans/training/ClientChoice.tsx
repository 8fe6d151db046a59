import { useState } from "react";
import { View } from "react-native";
import { asArray } from "@/domain/replies";
import { coachedByName, displayName } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { normalizeForSearch } from "@/i18n/normalize-for-search";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "@/ui/cn";
import { LoadFailed } from "@/ui/LoadFailed";
import { Pressable } from "@/ui/Pressable";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { spokenValue } from "@/ui/spoken-value";
import { Avatar } from "@/ui/staff/board/Avatar";
import { Field, Label } from "@/ui/staff/Field";
import { SearchInput } from "@/ui/staff/SearchInput";
import { Text } from "@/ui/Text";

interface ClientChoiceProps {
  value: CoachClient | null;
  disabled: boolean;
  onChange: (client: CoachClient) => void;
}

/** Chooses one of the coach's current clients, with a search by name or e-mail. */
export function ClientChoice({ value, disabled, onChange }: ClientChoiceProps) {
  const { t, locale } = useI18n();
  const [search, setSearch] = useState("");
  const clients = useCoachClientsOverview();
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ clients });
  const wanted = normalizeForSearch(search);
  const found = coachedByName(asArray(clients.data), locale).filter((client) =>
    normalizeForSearch(`${displayName(client)} ${client.email ?? ""}`).includes(wanted),
  );
  const drawn = found.slice(0, useIncrementalRowCount(found.length, wanted));

  const list = () => {
    if (isFailed)
      return (
        <LoadFailed
          text={t("coach.clientList.loadError")}
          onRetry={() => void retry()}
          retrying={isRetrying}
        />
      );
    if (isUnknown || found.length === 0)
      return (
        <Text tone="secondary" className="py-8 text-14">
          {t(isUnknown ? "loading" : "chat.noClientsFound")}
        </Text>
      );
    return (
      <View accessibilityRole="radiogroup" accessibilityLabel={t("chat.chooseClient")} className="gap-6">
        {drawn.map((client) => (
          <ClientOption
            key={client.id}
            client={client}
            isChosen={client.id === value?.id}
            disabled={disabled}
            onPress={() => onChange(client)}
          />
        ))}
      </View>
    );
  };

  return (
    <>
      <Field>
        <Label>{t("chat.chooseClient")}</Label>
        <SearchInput value={search} onChange={setSearch} placeholder={t("chat.searchClientsPlaceholder")} />
      </Field>
      {list()}
    </>
  );
}

interface ClientOptionProps {
  client: CoachClient;
  isChosen: boolean;
  disabled: boolean;
  onPress: () => void;
}

function ClientOption({ client, isChosen, disabled, onPress }: ClientOptionProps) {
  const name = displayName(client);
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="radio"
      accessibilityLabel={name}
      accessibilityValue={spokenValue(client.email)}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "flex-row items-center gap-12 rounded-12 border px-12 py-8 active:bg-m-action",
        isChosen ? "border-m-primary bg-m-primary-light" : "border-m-divider",
      )}
    >
      <Avatar name={name} size={36} />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-semibold text-15" style={{ textAlign: ALIGN_TO_START }}>
          {name}
        </Text>
        {client.email ? (
          <Text numberOfLines={1} tone="secondary" className="text-13">
            {client.email}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}
