import { SettingsCard } from "@/ui/staff/SettingsCard";
import { CoachAvailabilityEditor } from "./CoachAvailabilityEditor";

/** The settings' page of the working hours. */
export const AvailabilityPage = () => (
  <SettingsCard>
    <CoachAvailabilityEditor embedded />
  </SettingsCard>
);
