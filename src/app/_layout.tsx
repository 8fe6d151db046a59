import "@/shell/start-up";
import "@/shell/first-question";
import "@/ui/global.css";
import { RootLayout } from "@/shell/RootLayout";

export default RootLayout;
