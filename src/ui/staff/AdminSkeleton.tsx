import { Skeleton, type SkeletonProps } from "../forms/Skeleton";

export function AdminSkeleton({ height = 20, width = "100%" }: Pick<SkeletonProps, "height" | "width">) {
  return <Skeleton height={height} width={width} className="rounded-8" />;
}
