import { TrainTabScreen } from "@/shell/screens";

export default TrainTabScreen;
