import { useDeferredValue, useState } from "react";
import { fuzzyFilterFoods, hasLetters } from "@/data/device/food-search";
import { foodMatchesFilters } from "@/domain/nutrition/food-filters";
import { mergeFoodLists } from "@/domain/nutrition/food-lists";
import { foundFoods } from "@/domain/nutrition/food-ranking";
import type { Food } from "@/domain/nutrition/records";
import { useDebouncedValue } from "../debounced-value";
import { useDeviceFoods, useForgettingDeleted } from "./device-foods";
import { useFoodFilterChoice } from "./food-filter-choice";
import { useServerFoods } from "./server-foods";
import { useStarterPack } from "./starter-pack";

/** From so many characters on, a text is searched for. */
const MIN_SEARCH_LENGTH = 2;
const ALL = { limit: Number.POSITIVE_INFINITY };
const NONE: readonly Food[] = [];

interface FoodSearchOptions {
  /** While this is off, nothing is read. */
  enabled?: boolean;
  /** How many foods are listed while nothing is typed. */
  browseLimit?: number;
  /** How many foods of the device a text finds, and how many the server sends at a time. */
  searchLimit?: number;
  initialQuery?: string;
}

export type FoodSearch = ReturnType<typeof useFoodSearch>;
export type FoodSection = "results" | "recent" | "favorites" | "suggested" | "history";

/** The server is asked for a text that has stayed the same for a while, or at once when somebody says so. */
function useCommittedText(text: string) {
  const settled = useDebouncedValue(text);
  const [committed, commit] = useState(text);
  return { isCommitted: text === settled || text === committed, commit };
}

/** A value as it was when its list came into view: rows that move under a finger are tapped by mistake. */
function useHeld<Value>(value: Value, listName: string): Value {
  const [held, setHeld] = useState({ value, listName });
  if (held.listName === listName) return held.value;
  setHeld({ value, listName });
  return value;
}

/**
 * The search behind every list that a food is picked from. What the device knows shows at each letter; the server's
 * foods join it when the typing pauses.
 */
export function useFoodSearch({
  enabled = true,
  browseLimit = 20,
  searchLimit = 30,
  initialQuery = "",
}: FoodSearchOptions = {}) {
  const [query, setQuery] = useState(initialQuery);
  // The letter shows at once, the list follows.
  const text = useDeferredValue(query.trim());
  const { isCommitted, commit } = useCommittedText(text);
  const choice = useFoodFilterChoice();
  const { quickFilterIds, dietFilterIds, favoritesOnly } = choice;
  const device = useDeviceFoods(enabled);
  const { favoriteFoods, keptFoods, readings } = device;
  const listName = [readings, text, favoritesOnly, ...quickFilterIds, ...dietFilterIds].join("|");
  const recentFoods = useHeld(device.recentFoods, listName);
  const isRead = readings > 0;
  const starterPack = useStarterPack(enabled, readings);

  const isSearch = text.length >= MIN_SEARCH_LENGTH;
  const searchActive = isSearch && isCommitted;
  const isDiet = dietFilterIds.length > 0;
  // All favourites lie on the device; only the server knows which of them fit a diet.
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
    const isOwn = (food: Food) => ownIds.has(String(food.id)) && hasLetters(food, text);
    return foundFoods(text, { device: matches, pages: server.found, limit: searchLimit, isOwn });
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
  // What somebody eats stays anyway.
  const stayingIds = new Set([...ownIds, ...server.found.flat().map(({ id }) => id)]);
  useForgettingDeleted(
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
    /** What the list belongs to: the typed text, at most a moment behind it. */
    searchText: text,
    /** Searches at once, without waiting for a pause. */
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
    /** The lists of the device are there, or can't be read. */
    cacheReady: isRead,
    readDeviceAgain: device.readAgain,
    rememberPick: device.rememberPick,
    toggleFavorite: device.toggleFavorite,
  };
}
