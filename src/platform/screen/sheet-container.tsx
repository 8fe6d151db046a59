import { type ComponentType, Fragment, type PropsWithChildren } from "react";

/** Holds a sheet and the layer that it moves in. */
export const SheetContainer: ComponentType<PropsWithChildren> = Fragment;
