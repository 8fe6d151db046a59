import { DayTabScreen } from "@/shell/screens";

export default DayTabScreen;
