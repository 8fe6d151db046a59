import { PrimitivesScreen } from "./PrimitivesScreen";

export default PrimitivesScreen;
