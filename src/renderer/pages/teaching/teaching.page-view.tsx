import { tarvikTeachingConfig } from '../../ground/help/documents/teaching-config';
import { TeachingPage } from './TeachingPage';

export default function TarvikTeachingPage() {
  return <TeachingPage config={tarvikTeachingConfig} />;
}
