import { PublicApiDocsWorkbench } from './docs/PublicApiDocsWorkbench';

export default function TarvikPublicApiDocsPage() {
  return <PublicApiDocsWorkbench />;
}
