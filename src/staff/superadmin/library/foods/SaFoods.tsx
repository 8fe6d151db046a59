import { useState } from "react";
import { formatMacroFixed } from "@/domain/nutrition/macros";
import type { Food } from "@/domain/nutrition/records";
import { asArray } from "@/domain/replies";
import { parseLocalizedName } from "@/domain/staff/console-foods";
import { localized } from "@/domain/staff/console-texts";
import { useDebouncedValue } from "@/hooks/debounced-value";
import { useDeleteSaFood, useSaFoods, useSetSaFoodStatus } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { DirectoryPage } from "../../../directory/DirectoryPage";
import { RecordDeletion } from "../../../directory/RecordDeletion";
import type { RecordSheetProps } from "../../../directory/use-directory";
import { useAdminRouteParams } from "../../../frame/route-params";
import { categoryText, reviewBadge, statusBadge } from "../../cells";
import { StatusActions } from "../../StatusActions";
import { SaLibraryQueueSwitch } from "../SaLibraryQueueSwitch";
import { useReview } from "../use-review";
import { FlagDialog } from "./FlagDialog";
import { FoodApproval, FoodEditor } from "./FoodEditor";

const SEARCH_DELAY_MS = 350;
const SHORTEST_SEARCH = 2;

const columnsIn = (t: Translate): DataTableColumn<Food>[] => [
  { accessorKey: "displayName", header: t("adminx.name"), meta: { mobilePrimary: true } },
  {
    accessorKey: "category",
    header: t("adminx.category"),
    cell: ({ row }) => categoryText(t, row.category),
  },
  {
    accessorKey: "calories",
    header: t("adminx.calories"),
    cell: ({ row }) => formatMacroFixed(row.calories),
  },
  { accessorKey: "protein", header: t("adminx.protein"), cell: ({ row }) => formatMacroFixed(row.protein) },
  {
    accessorKey: "status",
    header: t("adminx.status"),
    cell: ({ row }) => statusBadge(t, row.status),
  },
  {
    accessorKey: "reviewStatus",
    header: t("sa.aiContext.reviewStatus"),
    cell: ({ row }) => reviewBadge(t, row.reviewStatus),
  },
];

function FoodDeletion({ record: { id, displayName = "" }, ...sheet }: RecordSheetProps<Food>) {
  const { t } = useI18n();
  const deletion = useDeleteSaFood({ tellFailure: true });
  return (
    <RecordDeletion
      {...sheet}
      id={id}
      message={t("adminx.deleteFoodQ", { name: displayName })}
      deletion={deletion}
    />
  );
}

/** The text to search for on the server: debounced, and undefined if it is too short. */
function useServerSearch(text: string): string | undefined {
  const typed = text.trim();
  const settled = useDebouncedValue(typed, SEARCH_DELAY_MS);
  const isLong = typed.length >= SHORTEST_SEARCH && settled.length >= SHORTEST_SEARCH;
  return isLong ? settled : undefined;
}

/** The foods that everybody logs with, or those that wait for review. */
export function SaFoods() {
  const { t, locale } = useI18n();
  const isPendingOnly = useAdminRouteParams().pending === "1";
  const [search, setSearch] = useState({ isPendingOnly, text: "" });
  // Switching between library and queue clears the search.
  if (search.isPendingOnly !== isPendingOnly) setSearch({ isPendingOnly, text: "" });
  const text = search.isPendingOnly === isPendingOnly ? search.text : "";
  const q = useServerSearch(text);
  const list = useSaFoods({
    limit: q ? 100 : 500,
    ...(isPendingOnly && { pending: "1" }),
    ...(q && { q }),
  });
  const foods = asArray(list.data).map((food) => ({
    ...food,
    displayName: localized(parseLocalizedName(food.name), locale) || "—",
  }));
  const { isBusy, reject } = useReview(useSetSaFoodStatus({ tellFailure: true }).mutateAsync);
  const { opened: approving, open: approve, close: closeApproval } = useDisclosure<Food>();
  const { opened: flagging, open: askForReview, close: closeFlag } = useDisclosure<Food>();
  const approval = useRetainedValue(approving);
  const flag = useRetainedValue(flagging);

  return (
    <>
      <DirectoryPage
        list={list}
        rows={foods}
        total={list.data?.total}
        countLine={(n) => t(isPendingOnly ? "adminx.pendingReview" : "mobile.superadminFoodCount", { n })}
        newLabel={t("adminx.newFood")}
        columns={columnsIn(t)}
        searchValue={text}
        onSearchChange={(typed) => setSearch({ isPendingOnly, text: typed })}
        searchPlaceholder={t("adminx.foodsSearchPlaceholder")}
        editor={FoodEditor}
        deletion={FoodDeletion}
        rowActions={(food) => (
          <>
            {food.status === "pending" ? (
              <StatusActions
                status={food.status}
                isBusy={isBusy(food.id ?? "")}
                onApprove={() => approve(food)}
                onReject={() => food.id && reject(food.id)}
                t={t}
              />
            ) : null}
            {food.reviewStatus === "confirmed_keep" ? null : (
              <AdminIconButton
                icon="ph-flag"
                label={t("sa.aiContext.flagForReview")}
                variant="ghost"
                size={32}
                onPress={() => askForReview(food)}
              />
            )}
          </>
        )}
      >
        <SaLibraryQueueSwitch isPendingOnly={isPendingOnly} />
      </DirectoryPage>
      {approval.shown ? (
        <FoodApproval
          key={`approval ${approval.opening}`}
          open={approving !== null}
          onClose={closeApproval}
          record={approval.shown}
        />
      ) : null}
      {flag.shown ? (
        <FlagDialog
          key={`flag ${flag.opening}`}
          open={flagging !== null}
          onClose={closeFlag}
          record={flag.shown}
        />
      ) : null}
    </>
  );
}
