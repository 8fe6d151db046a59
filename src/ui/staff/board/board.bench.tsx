import { Button } from "../../Button";
import { Text } from "../../Text";
import { rosterColors } from "../../theme/palettes";
import { useIsDark } from "../../theme/ThemeProvider";
import { Case, useBenchValue, useCalls } from "../../workbench/Case";
import { AdminDateInput } from "../AdminDateInput";
import { AdminIconButton } from "../AdminIconButton";
import { Avatar } from "./Avatar";
import { BoardCard } from "./BoardCard";
import { BoardList, BoardNote, BoardRow, InitialsBadge } from "./BoardRow";
import { CardLink } from "./CardLink";
import { DashboardCard } from "./DashboardCard";
import { DashboardTable, type DashboardTableColumn } from "./DashboardTable";
import { PageHeading } from "./PageHeading";
import { PanelGrid } from "./PanelGrid";
import { PillAction } from "./PillAction";
import { ProgressAvatar } from "./ProgressAvatar";
import { SummaryGrid, SummaryTile } from "./SummaryTile";
import { TableAction } from "./TableAction";

const LONG = "Everybody who has trained with us since the beginning of the summer and hasn't paid yet";

const COACHES = [
  { name: "Sara Lindt", clients: 18, town: "Berlin" },
  { name: LONG, clients: 0, town: null },
];
const COACH_COLUMNS: DashboardTableColumn<(typeof COACHES)[number]>[] = [
  { key: "name", label: "Name", render: ({ name }) => name },
  { key: "clients", label: "Clients", render: ({ clients }) => clients },
  { key: "town", label: "Town", render: ({ town }) => town },
  { key: "remind", label: "Invitation", render: () => <TableAction label="Send again" /> },
];

function People() {
  const { attention, onTrack } = rosterColors(useIsDark());
  return (
    <>
      <Avatar name="Amira Haddad" />
      <Avatar name="Sam" size={64} />
      <Avatar name="" />
      <Avatar uri="/pictures/blue.png" name="Sam" />
      {[130, 45, -5, null].map((progress) => (
        <ProgressAvatar
          key={progress}
          name="Lena Vogt"
          progress={progress}
          color={(progress ?? 0) >= 70 ? onTrack : attention}
          textClassName="text-brand-text"
        />
      ))}
      <InitialsBadge name="  " />
      <InitialsBadge name="Omar Aziz" />
    </>
  );
}

function Summary() {
  const calls = useCalls();
  const [unread, setUnread] = useBenchValue(5);
  return (
    <SummaryGrid>
      <SummaryTile label="Messages" value={unread} onPress={() => setUnread(unread + 1234)} />
      <SummaryTile label="Owed to you" value="€1,240" tone="warn" note={LONG} onPress={calls("onPress")} />
      <SummaryTile label={LONG} value="—" />
    </SummaryGrid>
  );
}

/** What the dashboards of the staff are made of. */
export default function BoardBench() {
  const calls = useCalls();
  const [day, setDay] = useBenchValue("2026-03-30");
  return (
    <>
      <Case name="people" className="flex-row flex-wrap items-center gap-8">
        <People />
      </Case>
      <Case name="heading">
        <PageHeading
          eyebrow="Today"
          title="My clients"
          description={LONG}
          aside={<InitialsBadge name="Sara Lindt" />}
          action={
            <>
              <PillAction variant="primary" icon="ph-link" label="Invite link" onPress={calls("invite")} />
              <PillAction icon="ph-users-three" label="My clients" onPress={calls("clients")} />
            </>
          }
        />
      </Case>
      <Case name="summary">
        <Summary />
      </Case>
      <Case name="board" className="gap-12">
        <BoardCard icon="ph-warning-circle" title="Client progress" count={2} onPress={calls("onPress")}>
          <BoardList>
            <BoardRow
              isFirst
              leading={<InitialsBadge name="Lena Vogt" />}
              title={LONG}
              meta="45%"
              trailing={
                <AdminIconButton
                  icon="ph-chat-circle-dots"
                  label="Message"
                  shape="circle"
                  size={36}
                  onPress={calls("message")}
                />
              }
              onPress={calls("row")}
            />
            <BoardRow
              title="Omar Aziz"
              subtitle={<Text className="text-13 text-m-error">Mar 5 · €60</Text>}
              trailing={
                <Button size="small" onPress={calls("remind")}>
                  Send reminder
                </Button>
              }
            />
          </BoardList>
        </BoardCard>
        <BoardCard title="Nothing" count={0} empty="Adherence appears after clients log workouts." />
        <DashboardCard title="Daily schedule" icon="ph-calendar-blank">
          <Text>Two appointments</Text>
        </DashboardCard>
        <BoardNote>{LONG}</BoardNote>
      </Case>
      <Case name="tables">
        <PanelGrid>
          <DashboardCard
            title="Coaches"
            icon="ph-users-three"
            action={<CardLink label="Show all" onClick={calls("show all")} />}
          >
            <DashboardTable
              columns={COACH_COLUMNS}
              rows={COACHES}
              getRowKey={({ name }) => name}
              emptyMessage="No coaches yet"
              onRowClick={calls("row")}
            />
          </DashboardCard>
          <DashboardCard title="Offers">
            <DashboardTable
              columns={COACH_COLUMNS}
              rows={[]}
              getRowKey={String}
              emptyMessage="No offers yet"
            />
          </DashboardCard>
        </PanelGrid>
      </Case>
      <Case name="dates" className="flex-row gap-12">
        <AdminDateInput value={day} onChange={setDay} accessibilityLabel="Day" />
        <AdminDateInput mode="time" value="10:00" disabled accessibilityLabel="Time" />
        <AdminDateInput value="" accessibilityLabel="No day" />
      </Case>
    </>
  );
}
