import { MoreTabScreen } from "@/shell/screens";

export default MoreTabScreen;
