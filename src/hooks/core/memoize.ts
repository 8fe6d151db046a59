/**
 * Memoises a function by the identity of its argument, across all callers. Made for data in the query cache, which stay
 * the same object until something in them changes.
 */
export function memoizeByIdentity<Source extends object, Result>(work: (source: Source) => Result) {
  const known = new WeakMap<Source, { result: Result }>();
  return (source: Source): Result => {
    const kept = known.get(source) ?? { result: work(source) };
    known.set(source, kept);
    return kept.result;
  };
}
