import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "../../LoadFailed";
import { Paper } from "../../Paper";
import { Text } from "../../Text";

/** The records of a long list that haven't been loaded yet. */
export interface ListRest {
  /** How many have been loaded, and how many there are; the server may not say. */
  loaded: number;
  total: number | null | undefined;
  /** Loads the rest, when the list is searched or its end is reached. */
  read?: () => void;
  /** The rest was requested and isn't there: it is still loading, or has failed. */
  isMissing?: boolean;
  isComing?: boolean;
  isFailed?: boolean;
  isRetrying?: boolean;
  retry?: () => void;
}

interface RestProps {
  rest: ListRest;
}

/** Shown above a list whose rest can't be loaded, because the server returns no more or doesn't respond. */
export function SearchedCount({ rest: { loaded, total, read, isMissing, isFailed } }: RestProps) {
  const { t } = useI18n();
  const canCome = read || (isMissing && !isFailed);
  if (!total || total <= loaded || canCome) return null;
  return <Text className="text-13 text-m-muted">{t("dataTable.searched", { loaded, total })}</Text>;
}

/** The loading or error state of the rest. */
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
