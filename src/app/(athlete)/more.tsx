import { MoreTabScreen } from "@/shell/slots";

export default MoreTabScreen;
