import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "../../LoadFailed";
import { Paper } from "../../Paper";
import { Text } from "../../Text";

/** What a long list doesn't hold yet of its records. */
export interface ListRest {
  /** How many have been loaded, and how many there are; the server may not say. */
  loaded: number;
  total: number | null | undefined;
  /** Reads the others, for whoever searches the list or has come to its end. */
  read?: () => void;
  /** They have been asked for, and none has come yet. */
  isMissing?: boolean;
  isComing?: boolean;
  isFailed?: boolean;
  isRetrying?: boolean;
  retry?: () => void;
}

interface RestProps {
  rest: ListRest;
}

/** Above a list whose rest can't be had, from a server that hands out no more or doesn't answer. */
export function SearchedCount({ rest: { loaded, total, read, isMissing, isFailed } }: RestProps) {
  const { t } = useI18n();
  const canCome = read || (isMissing && !isFailed);
  if (!total || total <= loaded || canCome) return null;
  return <Text className="text-13 text-m-muted">{t("dataTable.searched", { loaded, total })}</Text>;
}

/** Stands where the others will be. */
export function RestToCome({ rest }: RestProps) {
  const { t } = useI18n();
  if (rest.isFailed)
    return (
      <LoadFailed
        text={t("dataTable.restFailed")}
        onRetry={() => rest.retry?.()}
        retrying={rest.isRetrying}
        className="py-8"
      />
    );
  return (
    <Paper className="items-center p-24">
      <Text tone="secondary">{t("loading")}</Text>
    </Paper>
  );
}
