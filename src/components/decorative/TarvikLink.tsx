/*
 * Renders an anchor whose click is handled in code: web addresses go to the desktop bridge or a
 * new window, other targets to the router.
 */
import type { ComponentProps } from 'react';
import { useNavigate } from 'react-router';
import type { ElectronApi } from '@/bridge';

const WEB_ADDRESS = /^https?:\/\//i;

function openExternal(address: string): void {
  const { electronAPI } = globalThis as { electronAPI?: ElectronApi };
  if (electronAPI) electronAPI.openExternalUrl(address).catch(() => {});
  else window.open(address, '_blank', 'noopener,noreferrer');
}

/** Leads to web addresses outside of the app, and to everything else inside of it. */
export function TarvikLink({ href = '', onClick, ...props }: ComponentProps<'a'>) {
  const navigate = useNavigate();
  return (
    <a
      href={href}
      onClick={(event) => {
        // The caller's handler runs first, so that its preventDefault can stop both ways of
        // opening.
        onClick?.(event);
        if (event.defaultPrevented) return;
        event.preventDefault();
        if (WEB_ADDRESS.test(href)) openExternal(href);
        else navigate(href);
      }}
      {...props}
    />
  );
}
