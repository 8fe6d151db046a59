import { useEffect, useRef } from "react";
import { FlatList, type LayoutChangeEvent, ScrollView, View } from "react-native";
import { useFontScaledSize } from "../font-scaling";
import { MenuRow } from "./MenuRow";
import type { MenuItem } from "./menu-item";
import { useTypedName } from "./use-typed-name";

export interface MenuRowsProps {
  items: readonly MenuItem[];
  selectedValue?: unknown;
  onPress: (item: MenuItem) => void;
}

/** Longer lists are virtualised. */
const SHORT = 30;
/** The space kept above a row that is scrolled to. */
const ABOVE_SELECTED = 96;
/** The rows of a long list have a fixed height of two lines, so that it can scroll to any of them. */
const TWO_LINES = 56;

const keyOf = ({ value, label }: MenuItem) =>
  typeof value === "string" || typeof value === "number" ? `${value}` : label;

const isChosen = ({ value }: MenuItem, selectedValue: unknown) =>
  selectedValue !== undefined && selectedValue === value;

export function MenuRows(props: MenuRowsProps) {
  const found = useTypedName(props.items.map(({ label }) => label));
  return props.items.length > SHORT ? (
    <LongList {...props} found={found} />
  ) : (
    <ShortList {...props} found={found} />
  );
}

/** `found` is the index of the row found by type-ahead, or -1. */
type ListProps = MenuRowsProps & { found: number };

function ShortList({ items, selectedValue, onPress, found }: ListProps) {
  const scroller = useRef<ScrollView>(null);
  const showSelected = ({ nativeEvent }: LayoutChangeEvent) =>
    scroller.current?.scrollTo({ y: nativeEvent.layout.y - ABOVE_SELECTED, animated: false });
  return (
    <ScrollView ref={scroller} keyboardShouldPersistTaps="handled" className="shrink grow-0">
      {items.map((item, index) => {
        const selected = isChosen(item, selectedValue);
        return (
          <View key={keyOf(item)} onLayout={selected ? showSelected : undefined}>
            <MenuRow
              item={item}
              selected={selected}
              isFound={index === found}
              onPress={() => onPress(item)}
            />
          </View>
        );
      })}
    </ScrollView>
  );
}

function LongList({ items, selectedValue, onPress, found }: ListProps) {
  const list = useRef<FlatList<MenuItem>>(null);
  const height = useFontScaledSize(TWO_LINES, TWO_LINES);
  const chosen = items.findIndex((item) => isChosen(item, selectedValue));
  useEffect(() => {
    if (found >= 0)
      list.current?.scrollToOffset({ offset: found * height - ABOVE_SELECTED, animated: false });
  }, [found, height]);
  return (
    <FlatList
      ref={list}
      keyboardShouldPersistTaps="handled"
      data={items}
      extraData={found}
      keyExtractor={keyOf}
      getItemLayout={(_items, index) => ({ length: height, offset: height * index, index })}
      initialScrollIndex={Math.max(0, chosen - 2)}
      initialNumToRender={16}
      windowSize={5}
      className="shrink grow-0"
      renderItem={({ item, index }) => (
        <MenuRow
          item={item}
          selected={index === chosen}
          isFound={index === found}
          height={height}
          onPress={() => onPress(item)}
        />
      )}
    />
  );
}
