import { ProgressToMore } from "@/shell/ProgressToMore";

export default ProgressToMore;
