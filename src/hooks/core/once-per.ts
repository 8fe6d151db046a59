/**
 * Works something out once for each object that it is given, however many screens ask. For what the query cache
 * holds: a reply stays the same object until something in it has changed.
 */
export function oncePer<Source extends object, Result>(work: (source: Source) => Result) {
  const known = new WeakMap<Source, { result: Result }>();
  return (source: Source): Result => {
    const kept = known.get(source) ?? { result: work(source) };
    known.set(source, kept);
    return kept.result;
  };
}
