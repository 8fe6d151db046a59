import { useState } from "react";
import { FlatList, View } from "react-native";
import { lazyPart } from "@/frame/lazy";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Text } from "@/ui/Text";
import { Case, useCalls } from "@/ui/workbench/Case";
import { AdminShell } from "./AdminShell";
import type { AdminNavItem } from "./nav-items";
import { useAdminRouteParams } from "./route-params";
import {
  AdminHeaderAction,
  useAdminFab,
  useAdminHeader,
  useAdminImmersive,
  useAdminSubpage,
  useAdminSubpageAction,
} from "./screen-header";

const NAMES = Array.from({ length: 200 }, (_, index) => `Row ${index + 1}`);

const Row = ({ text }: { text: string }) => (
  <Card className="mb-12 p-16">
    <Text>{text}</Text>
  </Card>
);

function Page({ onClose }: { onClose: () => void }) {
  const calls = useCalls();
  useAdminSubpage({ title: "A week of meals for the marathon", subtitle: "Jonas Keller", onBack: onClose });
  useAdminSubpageAction({ icon: "ph-check", label: "Save", onPress: calls("save") });
  return <Row text="A page within the screen" />;
}

function Sections() {
  const calls = useCalls();
  const [isOpen, setIsOpen] = useState(false);
  useAdminHeader({ title: "Good morning, Sara", subtitle: "3 clients wait for you", username: "sara" });
  useAdminFab({
    label: "Add",
    menu: [
      { label: "Invite a client", icon: "ph-user-plus", onPress: calls("invite") },
      { label: "New appointment", icon: "ph-calendar-dots", onPress: calls("appointment") },
    ],
  });
  if (isOpen) return <Page onClose={() => setIsOpen(false)} />;
  return (
    <>
      <AdminHeaderAction>
        <Button size="small" onPress={() => setIsOpen(true)}>
          Open page
        </Button>
      </AdminHeaderAction>
      {NAMES.slice(0, 12).map((name) => (
        <Row key={name} text={name} />
      ))}
    </>
  );
}

function LongList() {
  return (
    <FlatList data={NAMES} keyExtractor={(name) => name} renderItem={({ item }) => <Row text={item} />} />
  );
}

function Filling() {
  const [isImmersive, setIsImmersive] = useState(false);
  useAdminImmersive(isImmersive);
  return (
    <View className="flex-1 items-center justify-center bg-surface-2">
      <Button onPress={() => setIsImmersive(!isImmersive)}>Immersive</Button>
    </View>
  );
}

const SCREENS: readonly [AdminNavItem, ...AdminNavItem[]] = [
  {
    id: "sections",
    label: "adminx.dashboard",
    icon: "ph-squares-four",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => Sections),
  },
  {
    id: "list",
    label: "superadmin.allUsers",
    icon: "ph-users-three",
    group: "admin.nav.workspace",
    listScroll: true,
    screen: lazyPart(async () => LongList),
  },
  {
    id: "fill",
    label: "adminx.messages",
    icon: "ph-chat-circle-dots",
    group: "admin.nav.business",
    fill: true,
    screen: lazyPart(async () => Filling),
  },
];

export default function StaffFrameBench() {
  const { page } = useAdminRouteParams();
  const item = SCREENS.find(({ id }) => id === page) ?? SCREENS[0];
  return (
    <Case name="frame" className="-mx-16">
      <View className="h-720">
        <AdminShell
          workspace="coach"
          user={{ id: "sara", name: "Sara Lindt", role: "coach" }}
          roleLabel="Coach"
          nav={SCREENS}
          item={item}
        />
      </View>
    </Case>
  );
}
