import { PublicApiLanding } from './landing/PublicApiLanding';

export default function TarvikPublicApiLandingPage() {
  return <PublicApiLanding />;
}
