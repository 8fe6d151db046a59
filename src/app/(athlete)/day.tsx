import { DayTabScreen } from "@/shell/slots";

export default DayTabScreen;
