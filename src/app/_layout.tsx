import "@/shell/start-up";
import "@/ui/global.css";
import { RootLayout } from "@/shell/RootLayout";

export default RootLayout;
