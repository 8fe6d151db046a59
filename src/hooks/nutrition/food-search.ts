import { useDeferredValue, useState } from "react";
import { fuzzyFilterFoods, matchesLiterally } from "@/data/device/food-search";
import { type FoodFilters, foodMatchesFilters } from "@/domain/nutrition/food-filters";
import { mergeFoodLists } from "@/domain/nutrition/food-lists";
import { mergeSearchResults } from "@/domain/nutrition/food-ranking";
import type { Food } from "@/domain/nutrition/records";
import { useDebouncedValue } from "../debounced-value";
import { useDeviceFoods, useForgetDeletedFoods } from "./device-foods";
import { useFoodFilterChoice } from "./food-filter-choice";
import { useServerFoods } from "./server-foods";
import { useStarterPack } from "./starter-pack";

const MIN_SEARCH_LENGTH = 2;
const ALL = { limit: Number.POSITIVE_INFINITY };
const NONE: readonly Food[] = [];

interface FoodSearchOptions {
  enabled?: boolean;
  /** How many foods are listed while nothing is typed. */
  browseLimit?: number;
  /** How many foods a search finds on the device, and the server's page size. */
  searchLimit?: number;
  initialQuery?: string;
  initialFilters?: FoodFilters;
}

export type FoodSearch = ReturnType<typeof useFoodSearch>;
export type FoodSection = "results" | "recent" | "favorites" | "suggested" | "history";

/** Whether a text may be sent to the server: after a debounce, or at once after `commit`. */
function useCommittedText(text: string) {
  const settled = useDebouncedValue(text);
  const [committed, commit] = useState(text);
  return { isCommitted: text === settled || text === committed, commit };
}

/** Keeps a value for as long as the same list is shown: rows that move under a finger are tapped by mistake. */
function useHeld<Value>(value: Value, listName: string): Value {
  const [held, setHeld] = useState({ value, listName });
  if (held.listName === listName) return held.value;
  setHeld({ value, listName });
  return value;
}

/**
 * The search behind every list that a food is picked from. Results from the device show at each letter, the server's
 * after a debounce.
 */
export function useFoodSearch({
  enabled = true,
  browseLimit = 20,
  searchLimit = 30,
  initialQuery = "",
  initialFilters,
}: FoodSearchOptions = {}) {
  const [query, setQuery] = useState(initialQuery);
  // Deferred, so that the text field updates before the list.
  const text = useDeferredValue(query.trim());
  const { isCommitted, commit } = useCommittedText(text);
  const choice = useFoodFilterChoice(initialFilters);
  const { quickFilterIds, dietFilterIds, favoritesOnly } = choice;
  const device = useDeviceFoods(enabled);
  const { favoriteFoods, keptFoods, readCount } = device;
  const listName = [readCount, text, favoritesOnly, ...quickFilterIds, ...dietFilterIds].join("|");
  const recentFoods = useHeld(device.recentFoods, listName);
  const isRead = readCount > 0;
  const starterPack = useStarterPack(enabled, readCount);

  const isSearch = text.length >= MIN_SEARCH_LENGTH;
  const searchActive = isSearch && isCommitted;
  const isDiet = dietFilterIds.length > 0;
  // All favourites are on the device; only the server knows which of them fit a diet.
  const needsServer = !favoritesOnly || isDiet;
  const isFiltered = isDiet || quickFilterIds.length > 0;
  const pool = mergeFoodLists<Food>(recentFoods, favoriteFoods, keptFoods).slice(0, browseLimit);
  const isBrowsing = needsServer && isRead && text === "" && (isFiltered || pool.length === 0);
  const server = useServerFoods({
    enabled,
    text: needsServer && searchActive ? text : "",
    isBrowsing,
    quickFilterIds,
    dietFilterIds,
    browseLimit,
    searchLimit,
  });

  const fits = (food: Food) => foodMatchesFilters(food, quickFilterIds);
  const known = (): readonly Food[] => {
    if (isDiet) return [];
    return favoritesOnly ? favoriteFoods : mergeFoodLists(keptFoods, starterPack, ...server.foundBefore);
  };
  const ownIds = new Set([...recentFoods, ...favoriteFoods].map(({ id }) => id));
  const found = (): Food[] => {
    const matches = fuzzyFilterFoods(known().filter(fits), text, ALL);
    const isOwn = (food: Food) => ownIds.has(String(food.id)) && matchesLiterally(food, text);
    return mergeSearchResults(text, { device: matches, pages: server.found, limit: searchLimit, isOwn });
  };
  const listed = (): Food[] => {
    if (isDiet) return mergeFoodLists(...server.browsed);
    if (favoritesOnly) return favoriteFoods.filter(fits);
    if (isFiltered) return mergeFoodLists(pool.filter(fits), ...server.browsed);
    return mergeFoodLists(pool, ...server.browsed).slice(0, browseLimit);
  };
  const favoriteIds = new Set(favoriteFoods.map(({ id }) => id));
  const all = isSearch ? found() : listed();
  const foods = favoritesOnly ? all.filter(({ id = "" }) => favoriteIds.has(id)) : all;
  // Recent and favourite foods are never removed.
  const stayingIds = new Set([...ownIds, ...server.found.flat().map(({ id }) => id)]);
  useForgetDeletedFoods(
    server.hasFoundAll
      ? foods.filter(({ id, status }) => status === "approved" && !stayingIds.has(id))
      : NONE,
    device.readAgain,
  );

  const isReadingDevice = enabled && !isRead && (isFiltered || favoritesOnly);
  const isFetching = isReadingDevice || (needsServer && isSearch && !isCommitted) || server.isLoading;

  const section = (): FoodSection => {
    if (isSearch || isFiltered) return "results";
    if (recentFoods.length > 0) return "recent";
    if (favoriteFoods.length > 0) return "favorites";
    return foods.length > 0 ? "suggested" : "history";
  };

  return {
    ...choice,
    query,
    setQuery,
    /** The text that the list belongs to, which may lag behind `query` for a moment. */
    searchText: text,
    /** Searches at once, without the debounce. */
    commitSearch: () => commit(query.trim()),
    reset: () => {
      setQuery("");
      choice.clearFilters();
    },
    foods,
    section: section(),
    isFetching,
    isSearching: isFetching && foods.length === 0,
    isIdle: text === "" && !isFiltered && !favoritesOnly,
    showTypeMore: text !== "" && !isSearch,
    searchActive,
    correctedQuery: server.correctedQuery,
    hasMore: server.hasMore,
    isLoadingMore: server.isLoadingMore,
    loadMore: server.loadMore,
    failed: server.failed,
    retry: server.retry,
    recentFoods,
    lacksRecent: device.lacksRecent,
    favoriteFoods,
    favoriteIds,
    /** The device's lists have been read, or reading them has failed. */
    cacheReady: isRead,
    readDeviceAgain: device.readAgain,
    rememberPick: device.rememberPick,
    toggleFavorite: device.toggleFavorite,
  };
}
