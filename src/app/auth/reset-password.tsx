import { ResetPasswordScreen } from "@/auth/ResetPasswordScreen";

export default ResetPasswordScreen;
