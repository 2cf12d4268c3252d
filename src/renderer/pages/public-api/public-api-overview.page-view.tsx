import { LandingPage } from './landing/LandingPage';

export default function PublicApiOverviewPage() {
  return <LandingPage />;
}
