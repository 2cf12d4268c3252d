import { useState } from 'react';
import { pageWidth } from '@/ui/page-scale';

/** On a narrower page a panel would cover columns of the table beside it. */
const ROOM_FOR_BOTH = 1500;

/** A filter panel beside a table starts open where both have room; then the user decides. */
export const usePanelBeside = () => useState(() => pageWidth() >= ROOM_FOR_BOTH);
