import { CompositesScreen } from "./CompositesScreen";

export default CompositesScreen;
