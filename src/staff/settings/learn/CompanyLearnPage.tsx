import { AdminLearnGuide } from "./AdminLearnGuide";
import { COMPANY_LEARN_TOPICS } from "./learn-topics";

export const CompanyLearnPage = () => (
  <AdminLearnGuide messagePrefix="company.settings.learn" topics={COMPANY_LEARN_TOPICS} />
);
