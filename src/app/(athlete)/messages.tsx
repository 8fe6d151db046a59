import { MessagesTabScreen } from "@/shell/slots";

export default MessagesTabScreen;
