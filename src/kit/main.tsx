/*
 * Mounts the kit page into the element with id `root`.
 */
import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import { KitPage } from './KitPage';

createRoot(document.getElementById('root')!).render(<KitPage />);
