// biome-ignore-all lint/correctness/noReactNativeRawText: buttons, labels and badges draw their texts themselves
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { Checkbox } from "../Checkbox";
import { DateTimeField } from "../forms/DateTimeField";
import { SelectField } from "../forms/SelectField";
import { Text } from "../Text";
import { Case, useBenchValue, useCalls } from "../workbench/Case";
import { AdminButton, type AdminButtonProps } from "./AdminButton";
import { AdminDrawer, type AdminDrawerProps } from "./AdminDrawer";
import { AdminEmptyState } from "./AdminEmptyState";
import { AdminFieldGrid } from "./AdminFieldGrid";
import { AdminIconButton } from "./AdminIconButton";
import { AdminModal } from "./AdminModal";
import { AdminSkeleton } from "./AdminSkeleton";
import { Badge, StatusBadge } from "./Badge";
import { CoachRoundActions } from "./CoachRoundActions";
import { CompanyDeleteDialog } from "./CompanyDeleteDialog";
import { DeleteConfirmModal } from "./DeleteConfirmModal";
import { Divider } from "./Divider";
import { Field, Label } from "./Field";
import { Input } from "./Input";
import { PageHeader } from "./PageHeader";
import { SearchInput } from "./SearchInput";
import { SectionLabel } from "./SectionLabel";
import { Segmented } from "./Segmented";
import { SimpleTable } from "./SimpleTable";
import { StatCard } from "./stats/StatCard";
import { StatGrid } from "./stats/StatGrid";
import { TemplatePickerModal } from "./TemplatePickerModal";
import { Textarea } from "./Textarea";
import { useSearch } from "./use-search";

const LONG = "Everybody who has trained with us since the beginning of the summer and hasn't paid yet";
const VARIANTS: AdminButtonProps["variant"][] = [
  "primary",
  "tonal",
  "secondary",
  "ghost",
  "destructive",
  "destructiveGhost",
];
const CLIENTS = [
  { id: 1, name: "Planner", plan: "Strength", due: "€49", since: 2021 },
  { id: 2, name: LONG, plan: LONG, due: "€1,200", since: 2024 },
  { id: 3, name: "Amira", plan: null, due: null, since: 2025 },
];
const UNITS = [
  { value: "kg", label: "Kilograms" },
  { value: "lb", label: "Pounds" },
  { value: null, label: "None" },
];

const COACHES = [
  { value: "lea", label: "Lea" },
  { value: "tom", label: "Tom" },
];

function Table() {
  const calls = useCalls();
  const [query, setQuery] = useBenchValue("");
  const found = useSearch(CLIENTS, ["name", "plan"], query);
  const columns = [{ key: "name" }, { key: "plan" }, { key: "since" }, { key: "due" }];
  return (
    <Case name="table" className="gap-12">
      <SearchInput value={query} onChange={setQuery} placeholder="Search clients" />
      <SimpleTable columns={columns} rows={found} onRowPress={calls("onRowPress")} />
      <SimpleTable
        columns={[{ key: "name" }, { key: "plan", render: ({ since }) => `Since ${since}` }]}
        rows={found.slice(0, 1)}
        actions={() => (
          <>
            <AdminButton size="sm">Edit</AdminButton>
            <AdminButton size="sm" variant="destructiveGhost">
              Delete
            </AdminButton>
          </>
        )}
      />
      <SimpleTable columns={columns} rows={[]} empty="No clients yet" />
    </Case>
  );
}

/** What a coach fills in: choices, numbers, a note. */
function Form() {
  const [unit, setUnit] = useBenchValue<string | null>("kg");
  const [name, setName] = useBenchValue("");
  const [weight, setWeight] = useBenchValue("");
  const [start, setStart] = useBenchValue("2026-03-29");
  const [coach, setCoach] = useBenchValue("lea");
  const [isPublic, setIsPublic] = useBenchValue(true);
  return (
    <>
      <Field>
        <Label>Name</Label>
        <Input value={name} onChangeText={setName} placeholder="As on the invoice" />
      </Field>
      <AdminFieldGrid pair>
        <Field>
          <Label>Weight</Label>
          <Input inputMode="decimal" value={weight} onChange={({ target }) => setWeight(target.value)} />
        </Field>
        <Field>
          <Label>Reps</Label>
          <Input inputMode="numeric" value={0} />
        </Field>
        {null}
        <Field>
          <Label>Start</Label>
          <DateTimeField accessibilityLabel="Start" value={start} onChange={setStart} className="py-14" />
        </Field>
        <Field>
          <Label>E-mail</Label>
          <Input type="email" isLeftToRight placeholder="amira@example.com" />
        </Field>
      </AdminFieldGrid>
      <Field>
        <Label>Coach</Label>
        <SelectField value={coach} onChange={setCoach} options={COACHES} />
      </Field>
      <Segmented value={unit} onValueChange={setUnit} options={UNITS} />
      <View className="gap-12">
        <Checkbox checked={isPublic} onChange={setIsPublic} label="Shown on the public page" />
        <Checkbox checked={!isPublic} onChange={() => setIsPublic(!isPublic)} label="Only for members" />
      </View>
      <AdminFieldGrid>
        <SelectField label="Unit" value={unit} onChange={setUnit} options={UNITS} />
        <Field>
          <Label>Password</Label>
          <Input type="password" revealable value="secret" error="Too short" />
        </Field>
        <Field>
          <Label>Note</Label>
          <Textarea placeholder={LONG} />
        </Field>
      </AdminFieldGrid>
    </>
  );
}

function Opener({
  name,
  footer,
  modal = false,
  children,
  ...props
}: { name: string; modal?: boolean; footer: (close: () => void) => ReactNode } & Partial<
  Omit<AdminDrawerProps, "footer">
>) {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const close = () => {
    calls("onClose")();
    setOpen(false);
  };
  const Shown = modal ? AdminModal : AdminDrawer;
  return (
    <>
      <AdminButton onPress={() => setOpen(true)}>{name}</AdminButton>
      <Shown title={name} {...props} open={open} onClose={close} footer={footer(close)}>
        {children ?? <Form />}
      </Shown>
    </>
  );
}

function Sheets() {
  const calls = useCalls();
  return (
    <Case name="sheets" className="gap-8">
      <Opener
        name="Drawer"
        footer={(close) => (
          <View className="flex-row">
            <AdminButton onPress={close}>Cancel</AdminButton>
            <AdminButton variant="primary" onClick={close}>
              Save
            </AdminButton>
          </View>
        )}
      />
      <Opener
        name="Modal"
        modal
        title={LONG}
        description={LONG}
        footer={(close) => (
          <View className="flex-row">
            <AdminButton onPress={calls("archive")}>Archive</AdminButton>
            <AdminButton onPress={close}>Cancel</AdminButton>
            <AdminButton variant="primary" onPress={close}>
              Save and send to the client
            </AdminButton>
          </View>
        )}
      />
      <Opener
        name="Small drawer that fills its body"
        size="sm"
        bodyFill
        footer={() => (
          <View className="flex-row items-center gap-10">
            <Text className="flex-1">3 chosen</Text>
            <AdminButton variant="primary">Next</AdminButton>
          </View>
        )}
      >
        <View className="flex-1 items-center justify-center rounded-12 bg-m-action">
          <Text>As high as there is room</Text>
        </View>
      </Opener>
    </Case>
  );
}

const COMPANY = { name: LONG, coachCount: 8, clientCount: 214 };

const TEMPLATES = [
  { id: "cut", name: "Lean in eight weeks", meals: 4 },
  { id: "bulk", name: LONG, meals: 6 },
];

function Questions() {
  const calls = useCalls();
  const [open, setOpen] = useState("");
  const [error, setError] = useState("");
  const close = () => setOpen("");
  const fail = () => setError("The plan could not be copied");
  return (
    <Case name="questions" className="gap-12">
      <CoachRoundActions
        about="Strength"
        actions={[
          {
            key: "up",
            icon: "ph-arrow-left",
            label: "Back",
            onClick: calls("back"),
            flip: true,
            disabled: true,
          },
          {
            key: "edit",
            icon: "ph-pencil-simple",
            label: "Edit",
            onClick: () => setOpen("pick"),
            tone: "amber",
          },
          { key: "delete", icon: "ph-trash", label: "Delete", onClick: () => setOpen("delete"), tone: "red" },
          { key: "company", icon: "ph-buildings", label: "Company", onClick: () => setOpen("company") },
          { key: "share", icon: "ph-share-network", label: "Share", onClick: calls("share"), hidden: true },
          null,
        ]}
      />
      <TemplatePickerModal
        open={open === "pick"}
        onClose={close}
        title="Choose a template"
        hint="The client gets a copy."
        error={error}
        emptyText="No templates yet"
        templates={TEMPLATES}
        subtitleFor={({ meals }) => `${meals} meals`}
        onPick={fail}
      />
      <DeleteConfirmModal
        open={open === "delete"}
        onClose={close}
        onConfirm={calls("onConfirm")}
        title="Cancel appointment?"
        message={LONG}
        cancelLabel="Close"
        confirmLabel="Cancel the appointment"
      />
      <CompanyDeleteDialog
        company={COMPANY}
        open={open === "company"}
        onClose={close}
        onConfirm={calls("onConfirm")}
        isDeleting={false}
      />
    </Case>
  );
}

function Buttons() {
  const calls = useCalls();
  return (
    <Case name="buttons" className="gap-8">
      <View className="flex-row flex-wrap gap-8">
        {VARIANTS.map((variant) => (
          <AdminButton key={variant} variant={variant} onClick={calls("onClick")}>
            {variant}
          </AdminButton>
        ))}
        <AdminButton size="sm">Small</AdminButton>
      </View>
      <AdminButton size="block" variant="primary">
        Block
      </AdminButton>
      <View className="flex-row flex-wrap gap-12 pt-8">
        <AdminIconButton icon="ph-bell" label="Notices" badge={3} onPress={calls("onPress")} />
        <AdminIconButton icon="ph-bell" label="No count" badge="new" shape="circle" />
        <AdminIconButton icon="ph-funnel-simple" label="Filter" active />
        <AdminIconButton icon="ph-funnel-simple" label="Filter" active variant="filled" />
        <AdminIconButton icon="ph-funnel-simple" label="Filter" active variant="ghost" />
        <AdminIconButton icon="ph-trash" label="Delete" tone="danger" />
        <AdminIconButton icon="ph-trash" label="Delete" tone="danger" variant="filled" />
        <AdminIconButton icon="ph-x" label="Close" size={32} variant="filled" disabled />
      </View>
    </Case>
  );
}

export default function KitBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="page header" className="gap-20">
        <PageHeader
          title={LONG}
          subtitle={LONG}
          onBack={calls("onBack")}
          action={<AdminButton variant="primary">Invite</AdminButton>}
        />
        <PageHeader subtitle="Only a subtitle and a way back" onBack={calls("onBack")} />
        <PageHeader onBack={calls("onBack")} />
      </Case>
      <Case name="stat cards">
        <StatGrid>
          <StatCard icon="ph-users-three" label={LONG} value={1234.5} trend={12} hint="since last month" />
          <StatCard label="Umsatz" value="1.234.567,00 €" trend={-3} />
          <StatCard label="Mitglieder" value="1.234.567" hint={LONG} valueClassName="text-brand-text" />
        </StatGrid>
      </Case>
      <Table />
      <Sheets />
      <Questions />
      <Buttons />
      <Case name="form" className="gap-12">
        <Form />
      </Case>
      <Case name="small parts" className="gap-12">
        <SectionLabel>Section</SectionLabel>
        <View className="flex-row flex-wrap gap-8">
          <Badge>neutral</Badge>
          <Badge variant="accent">accent</Badge>
          <Badge variant="accent2">accent2</Badge>
          <StatusBadge status="good">good</StatusBadge>
          <StatusBadge status="warn">warn</StatusBadge>
          <StatusBadge status="bad">bad</StatusBadge>
        </View>
        <View className="h-24 flex-row gap-8">
          <Text>Left</Text>
          <Divider vertical />
          <Text>Right</Text>
        </View>
        <Divider />
        <AdminSkeleton />
        <AdminSkeleton width="50%" height={32} />
        <AdminEmptyState
          title="Nothing planned"
          body={LONG}
          actionLabel="Plan a session"
          onAction={calls("onAction")}
        />
        <AdminEmptyState icon="ph-bell" title="No notices" actionLabel="Not shown" />
      </Case>
    </>
  );
}
