import { TrainTabScreen } from "@/shell/slots";

export default TrainTabScreen;
