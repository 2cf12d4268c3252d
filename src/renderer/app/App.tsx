import { useRoutes } from 'react-router';
import { AppProviders } from './AppProviders';
import { tarvikRoutes } from './route-table';

export function App() {
  return <AppProviders>{useRoutes(tarvikRoutes)}</AppProviders>;
}
