import type { ReactNode } from "react";
import { View } from "react-native";
import { Button } from "../../Button";
import { Text } from "../../Text";
import { Case, useBenchValue, useCalls } from "../../workbench/Case";
import { AdminIconButton } from "../AdminIconButton";
import { StatusBadge } from "../Badge";
import { DataTable, type DataTableProps } from "./DataTable";
import { type AdminScrollMode, AdminScrollModeContext } from "./scroll-mode";
import type { DataTableColumn } from "./table-column";

interface Person {
  id: string;
  name: string | { en: string; de: string };
  email: string;
  city: string;
  sports: string[];
  status: "good" | "warning";
  clients: number;
}

const LONG = "with a name that takes longer than anybody has thought a name of a person could take";
const NAMES = ["Amira Haddad", `Jonas Berger, ${LONG}`, "Sam Okafor", "", "Lena Vogt", "Omar Aziz"];

const personAt = (index: number): Person => ({
  id: `person-${index}`,
  name: index === 2 ? { en: "Sam Okafor", de: "Samuel Okafor" } : (NAMES[index] ?? `Person ${index + 1}`),
  email:
    index === 1 ? `jonas.berger.${"x".repeat(60)}@northlight.example` : `person.${index + 1}@korvane.test`,
  city: index % 3 === 0 ? "—" : "Vienna",
  sports: index % 2 ? ["Running", "Boxing"] : [],
  status: index % 4 ? "good" : "warning",
  clients: index % 30,
});
const PEOPLE = Array.from({ length: 500 }, (_, index) => personAt(index));

function useColumns(): DataTableColumn<Person>[] {
  const calls = useCalls();
  return [
    { id: "select", accessorFn: ({ id }) => id },
    {
      accessorKey: "name",
      header: "Name",
      cell: ({ row: { name } }) => <Text>{typeof name === "string" ? name : name.en}</Text>,
    },
    { accessorKey: "email", header: "E-mail" },
    { accessorKey: "city", header: "City" },
    { accessorKey: "sports", header: "Sports", cell: ({ row }) => row.sports.join(", ") },
    {
      accessorKey: "status",
      header: "Status",
      cell: ({ row }) => (
        <StatusBadge status={row.status === "good" ? "good" : "warn"}>{row.status}</StatusBadge>
      ),
    },
    { accessorKey: "clients", header: "Clients" },
    {
      id: "actions",
      header: "",
      cell: ({ row }) => (
        <View>
          <AdminIconButton icon="ph-pencil-simple" label="Edit" onPress={() => calls("edit")(row.id)} />
          <AdminIconButton
            icon="ph-trash"
            label="Delete"
            tone="danger"
            onPress={() => calls("delete")(row.id)}
          />
          {row.status === "warning" ? (
            <Button size="small" onPress={() => calls("approve")(row.id)}>
              Approve
            </Button>
          ) : null}
        </View>
      ),
    },
  ];
}

function People(props: Partial<DataTableProps<Person>>) {
  const calls = useCalls();
  return (
    <DataTable
      columns={useColumns()}
      data={PEOPLE}
      filterKeys={["name", "email"]}
      searchPlaceholder="Search people"
      onRetry={calls("onRetry")}
      {...props}
    />
  );
}

/** For a screen that searches on a server. */
function SearchedElsewhere() {
  const [text, setText] = useBenchValue("zebra", "onSearchChange");
  return <People data={[]} filterKeys={undefined} searchValue={text} onSearchChange={setText} />;
}

function Ticked() {
  const [people, setPeople] = useBenchValue<Person[]>(PEOPLE.slice(0, 4), "left");
  return (
    <People
      data={people}
      enableSelection
      isRowSelectable={({ status }) => status === "good"}
      onBulkDelete={async (ticked) => setPeople(people.filter((person) => !ticked.includes(person)))}
    />
  );
}

function Within({ mode, children }: { mode: AdminScrollMode; children: ReactNode }) {
  return (
    <AdminScrollModeContext value={mode}>
      {mode === "list" ? <View className="h-600">{children}</View> : children}
    </AdminScrollModeContext>
  );
}

const FACES: Record<string, Partial<DataTableProps<Person>>> = {
  page: {},
  few: { data: PEOPLE.slice(0, 6) },
  loading: { loading: true },
  empty: { data: [], emptyMessage: "No people yet" },
  failed: { data: [], loadError: "The people couldn't be read." },
  "failed again": { data: PEOPLE.slice(0, 2), loadError: "The people couldn't be read." },
};

/** The staff's table of 500 people, in a page and as a list that scrolls by itself, and its faces. */
export default function DataTableBench() {
  return (
    <>
      <Case name="list">
        <Within mode="list">
          <People />
        </Within>
      </Case>
      {Object.entries(FACES).map(([name, props]) => (
        <Case key={name} name={name}>
          <Within mode="shell">
            <People {...props} />
          </Within>
        </Case>
      ))}
      <Case name="empty list">
        <Within mode="list">
          <People data={[]} />
        </Within>
      </Case>
      <Case name="searched elsewhere">
        <SearchedElsewhere />
      </Case>
      <Case name="ticked">
        <Ticked />
      </Case>
    </>
  );
}
