import { useState } from "react";
import { FlatList, View } from "react-native";
import { Icon } from "../../Icon";
import { Text } from "../../Text";
import { Case, useCalls } from "../../workbench/Case";
import { GroupedListItemFrame } from "./GroupedListItemFrame";
import { GroupedListRow } from "./GroupedListRow";
import { GroupedListSection } from "./GroupedListSection";
import { GroupedListSeparator } from "./GroupedListSeparator";
import type { SwipeAction } from "./SwipeActionButtons";
import { SwipeActionsRow } from "./SwipeActionsRow";

const LONG = "Strength three times a week with a long name that doesn't fit into one line of a phone";
const CLIENTS = Array.from({ length: 500 }, (_, index) => `Client ${index + 1}`);

function Deletable() {
  const calls = useCalls();
  const [names, setNames] = useState(["Amira", "Jonas", "Sam"]);
  const actionsFor = (name: string): SwipeAction[] => [
    { label: "Edit", icon: "ph-pencil-simple", onPress: () => calls("edit")(name) },
    {
      label: "Delete",
      icon: "ph-trash",
      tone: "danger",
      onPress: () => setNames(names.filter((other) => other !== name)),
    },
  ];
  return (
    <Case name="swipe">
      <GroupedListSection title="Clients" count={names.length}>
        {names.map((name) => (
          <GroupedListRow key={name} title={name} onPress={calls(name)} swipeActions={actionsFor(name)} />
        ))}
      </GroupedListSection>
    </Case>
  );
}

/** A row of a long list: a separate component, so that it isn't rerendered with every further row. */
function Client({ name }: { name: string }) {
  const calls = useCalls();
  const remove: SwipeAction = {
    label: "Remove",
    icon: "ph-trash",
    tone: "danger",
    onPress: () => calls("remove")(name),
  };
  return (
    <GroupedListItemFrame isFirst={name === CLIENTS[0]} isLast={name === CLIENTS.at(-1)}>
      <GroupedListRow
        leading={<Icon n="ph-user" s={20} />}
        title={name}
        subtitle="Trained yesterday"
        onPress={calls(name)}
        swipeActions={[remove]}
      />
    </GroupedListItemFrame>
  );
}

export default function ListsBench() {
  const calls = useCalls();
  const remove: SwipeAction = {
    label: "Remove",
    icon: "ph-trash",
    tone: "danger",
    onPress: calls("remove"),
  };
  return (
    <>
      <Case name="rows">
        <GroupedListSection title="Plans" count={0}>
          <GroupedListRow
            leading={<Icon n="ph-barbell" s={20} />}
            title={LONG}
            subtitle={`${LONG}, ${LONG}`}
            trailing={7}
            showChevron
            onPress={calls("onPress")}
            onLongPress={calls("onLongPress")}
          />
          {null}
          <GroupedListRow title="Overdue" subtitle="3 days" subtitleTone="error" trailing={LONG} selected />
          <GroupedListRow
            title="Shared"
            subtitle="With everyone"
            subtitleTone="brand"
            detail={<Text variant="caption">Two weeks, four days each</Text>}
            onLongPress={calls("onLongPress")}
            trailing={false}
          />
        </GroupedListSection>
      </Case>
      <Deletable />
      <Case name="swipe compact" className="gap-8">
        <SwipeActionsRow about="Banana" swipeActions={[remove]} isCompact>
          <Text className="p-16">Oats with berries</Text>
        </SwipeActionsRow>
        <GroupedListSeparator inset={false} />
        <SwipeActionsRow about="Apple" swipeActions={[]}>
          <Text className="p-16">Nothing can be done here</Text>
        </SwipeActionsRow>
      </Case>
      <Case name="long list">
        <View className="h-400">
          <FlatList
            testID="long list"
            data={CLIENTS}
            keyExtractor={(name) => name}
            renderItem={({ item }) => <Client name={item} />}
          />
        </View>
      </Case>
    </>
  );
}
