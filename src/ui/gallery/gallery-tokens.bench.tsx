import { TokensScreen } from "./TokensScreen";

export default TokensScreen;
