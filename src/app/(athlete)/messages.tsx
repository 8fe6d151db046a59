import { MessagesTabScreen } from "@/shell/screens";

export default MessagesTabScreen;
