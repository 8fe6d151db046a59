import { Paper } from "@/ui/Paper";
import { Text } from "@/ui/Text";

/** Placeholder for an empty list of reports. */
export const EmptyReportPanel = ({ title, body }: { title: string; body: string }) => (
  <Paper className="items-center gap-4 p-32">
    <Text className="text-center font-semibold text-14">{title}</Text>
    <Text tone="secondary" className="text-center text-12">
      {body}
    </Text>
  </Paper>
);
