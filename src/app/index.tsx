import { AuthGateScreen } from "@/auth/AuthGateScreen";

export default AuthGateScreen;
