import { useState } from "react";
import { type ClientForm, emptyClientForm } from "@/domain/staff/client-form";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ClientFormDrawer } from "./ClientFormDrawer";

const COACHES = [
  { id: "sara", name: "Sara Lindt" },
  { id: "max", name: "Maximilian-Alexander von Hohenstein-Wittelsbach" },
];
const KNOWN = { id: "mia", name: "Mia Berger", email: "mia@example.com", password: "weak" };

/** As a company's workspace shows it, and as a coach's does. */
export default function ClientFormBench() {
  const calls = useCalls();
  const [form, setForm] = useState<ClientForm | null>(null);
  const [isCompany, setIsCompany] = useState(false);
  const open = (name: string, start: ClientForm, forCompany: boolean) => (
    <Button
      variant="outlined"
      onPress={() => {
        setIsCompany(forCompany);
        setForm(start);
      }}
    >
      {name}
    </Button>
  );
  return (
    <Case name="client form" className="gap-12">
      {open("A company's new client", emptyClientForm({ coachId: "max", weightKg: "700" }), true)}
      {open("A coach's client", emptyClientForm(KNOWN), false)}
      <ClientFormDrawer
        form={form}
        onFormChange={(typed) => setForm((before) => before && { ...before, ...typed })}
        onClose={() => setForm(null)}
        onSave={calls("onSave")}
        isSaving={false}
        saveError={isCompany ? null : "This address belongs to somebody else."}
        coaches={isCompany ? COACHES : undefined}
        showAssignmentStatus
      />
    </Case>
  );
}
