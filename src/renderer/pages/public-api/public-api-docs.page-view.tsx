import { DocsWorkbench } from './docs/DocsWorkbench';

export default function PublicApiDocsPage() {
  return <DocsWorkbench />;
}
