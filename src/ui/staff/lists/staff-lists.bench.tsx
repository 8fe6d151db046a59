import { View } from "react-native";
import { Case, useBenchValue, useCalls } from "../../workbench/Case";
import { CoachLibraryHeaderAction } from "./CoachLibraryHeaderAction";
import { CoachLibraryTable } from "./CoachLibraryTable";
import { FilterChips } from "./FilterChips";
import { ItemIdentity } from "./ItemIdentity";
import { StatusPill } from "./StatusPill";

const LONG = "Waiting for an answer that may take longer than anybody has thought it could take";

const BILLS = [
  { id: "1", title: "Ten sessions", sum: 450, status: "green" },
  { id: "2", title: LONG, sum: 90, status: "red" },
  { id: "3", title: "", sum: 90, status: "amber" },
];

function Library({
  name,
  ...face
}: {
  name: string;
  empty?: boolean;
  loading?: boolean;
  loadError?: string;
}) {
  const calls = useCalls();
  return (
    <Case name={name}>
      <CoachLibraryTable
        {...face}
        icon="ph-barbell"
        rows={face.empty ? [] : BILLS}
        onRetry={calls("onRetry")}
        emptyMessage="No bills yet"
        emptyActionLabel="Write a bill"
        onEmptyAction={calls("onEmptyAction")}
        searchPlaceholder="Search bills"
        getTitle={({ title }) => title}
        columns={[
          { key: "sum", label: "Amount", sortValue: ({ sum }) => sum, render: ({ sum }) => sum },
          {
            key: "status",
            label: "Status",
            render: ({ status }) => <StatusPill tone={status} label={status} />,
          },
        ]}
        getActions={({ id }) => [
          { key: "edit", label: "Edit", icon: "ph-pencil-simple", onClick: () => calls("edit")(id) },
          {
            key: "delete",
            label: "Delete",
            icon: "ph-trash",
            tone: "red",
            onClick: () => calls("delete")(id),
          },
        ]}
        onOpen={({ id }) => calls("onOpen")(id)}
      />
    </Case>
  );
}

export default function StaffListsBench() {
  const calls = useCalls();
  const [view, setView] = useBenchValue<string>("new");
  return (
    <>
      <Case name="status pills" className="flex-row flex-wrap gap-8">
        {["amber", "green", "red", "neutral", "blue", LONG].map((tone) => (
          <StatusPill key={tone} tone={tone} label={tone} />
        ))}
      </Case>
      <Case name="filter chips">
        <View>
          <FilterChips
            value={view}
            onChange={setView}
            options={[
              { value: "all", label: "All", count: 128 },
              { value: "new", label: "New", count: 3 },
              { value: "won", label: "Won", count: 0 },
              { value: "lost", label: "Lost" },
              { value: "long", label: LONG },
            ]}
          />
        </View>
      </Case>
      <Case name="header action">
        <CoachLibraryHeaderAction
          icon="ph-plus"
          label="Write a bill"
          hint="Your client sees it at once"
          onClick={calls("onClick")}
        />
      </Case>
      <Case name="identity">
        <ItemIdentity icon="ph-barbell" title={LONG} subtitle={LONG} onOpen={calls("onOpen")} />
      </Case>
      <Library name="library" />
      <Library name="library loading" loading />
      <Library name="library empty" empty />
      <Library name="library failed" empty loadError="The bills couldn't be read." />
    </>
  );
}
