import { useRoutes } from 'react-router';
import { tarvikRoutes } from '../routes/route-table';
import { AppProviders } from './AppProviders';

export function App() {
  return <AppProviders>{useRoutes(tarvikRoutes)}</AppProviders>;
}
