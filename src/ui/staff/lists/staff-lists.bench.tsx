import { View } from "react-native";
import { Case, useBenchValue } from "../../workbench/Case";
import { FilterChips } from "./FilterChips";
import { StatusPill } from "./StatusPill";

const LONG = "Waiting for an answer that may take longer than anybody has thought it could take";

export default function StaffListsBench() {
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
    </>
  );
}
