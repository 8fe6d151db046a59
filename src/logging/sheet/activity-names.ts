import {
  ACTIVITY_CATALOG,
  type Activity,
  activityNameKey,
  filterActivitiesByLabel,
} from "@/domain/day/activities";
import { collatorFor } from "@/domain/formatters";
import { type LanguageCode, type TextKey, translate } from "@/i18n/translate";

interface Names {
  of: (key: TextKey) => string;
  sorted: readonly Activity[];
}

const languages = new Map<LanguageCode, Names>();

/** Translated and sorted once for each language, not for each letter that is typed. */
function namesIn(language: LanguageCode): Names {
  const known = languages.get(language);
  if (known) return known;
  const names = new Map<TextKey, string>();
  for (const { id } of ACTIVITY_CATALOG)
    names.set(activityNameKey(id), translate(language, activityNameKey(id)));
  const of = (key: TextKey) => names.get(key) ?? "";
  const { compare } = collatorFor(language);
  const sorted = [...ACTIVITY_CATALOG].sort((a, b) =>
    compare(of(activityNameKey(a.id)), of(activityNameKey(b.id))),
  );
  languages.set(language, { of, sorted });
  return { of, sorted };
}

/** The activities that match a query, sorted by name. */
export function searchActivities(query: string, language: LanguageCode): Activity[] {
  const { of, sorted } = namesIn(language);
  const found = new Set(filterActivitiesByLabel(query, of));
  return sorted.filter((activity) => found.has(activity));
}
