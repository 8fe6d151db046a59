import { useState } from "react";
import { View } from "react-native";
import type { Appointment } from "@/domain/records";
import { emitAppEvent } from "@/platform/events";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Text } from "@/ui/Text";
import { Case, useCalls } from "@/ui/workbench/Case";
import { AppNavbar } from "./AppNavbar";
import { AthleteTabScroll } from "./AthleteTabScroll";
import { BenchShell } from "./BenchShell";
import { FocusEntrance } from "./FocusEntrance";
import { NextAppointmentSheet } from "./NextAppointmentSheet";
import { OfflineBanner } from "./OfflineBanner";

const APPOINTMENTS: Readonly<Record<string, Appointment>> = {
  "online, pending": { id: "a", scheduledAt: "2026-05-06T10:00:00Z", status: "pending", duration: 45 },
  "in person": {
    id: "b",
    scheduledAt: "2026-05-07T17:30:00Z",
    status: "scheduled",
    sessionType: "in_person",
  },
};

const setOutbox = (count: number, flushing: boolean) => {
  emitAppEvent("korvane:outbox-count", { count });
  emitAppEvent("korvane:outbox-flushing", { flushing });
};

function Appointments() {
  const [shown, setShown] = useState<string | null>(null);
  return Object.entries(APPOINTMENTS).map(([name, session]) => (
    <View key={name}>
      <Button onPress={() => setShown(name)}>{name}</Button>
      <NextAppointmentSheet
        open={shown === name}
        onClose={() => setShown(null)}
        session={session}
        coachName="Sara Lindqvist"
      />
    </View>
  ));
}

export default function TabPageBench() {
  const calls = useCalls();
  return (
    <BenchShell facts={{ coachUnreadCount: 3 }}>
      <Case name="page" className="-mx-16">
        <View className="h-480">
          <AthleteTabScroll tabId="day" onRefresh={() => calls("onRefresh")()}>
            <FocusEntrance gap={12}>
              {["One", "Two", "Three", "Four", "Five", "Six"].map((name) => (
                <Card key={name} className="mb-12 p-24">
                  <Text>{name}</Text>
                </Card>
              ))}
            </FocusEntrance>
          </AthleteTabScroll>
        </View>
      </Case>
      <Case name="headers" className="-mx-16">
        <AppNavbar tabId="train" />
        <AppNavbar tabId="nutrition" />
        <AppNavbar tabId="more" />
      </Case>
      <Case name="banner">
        <OfflineBanner />
        <View className="flex-row flex-wrap">
          <Button onPress={() => setOutbox(3, false)}>3 waiting</Button>
          <Button onPress={() => setOutbox(3, true)}>sending</Button>
          <Button onPress={() => setOutbox(0, false)}>done</Button>
        </View>
      </Case>
      <Case name="appointments" className="flex-row">
        <Appointments />
      </Case>
    </BenchShell>
  );
}
