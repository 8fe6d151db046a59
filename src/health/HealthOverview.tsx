import { useHealthWeek } from "@/hooks/health/health-week";
import { useToday } from "@/platform/today";
import { HealthWeekView } from "./overview/HealthWeekView";
import { useHealthConnection } from "./use-health-connection";

/** The client's last seven days, as far as the phone and the logs know them. */
export function HealthOverview() {
  const today = useToday();
  const week = useHealthWeek(today);
  const connection = useHealthConnection();
  return <HealthWeekView week={week} today={today} connection={connection} />;
}
