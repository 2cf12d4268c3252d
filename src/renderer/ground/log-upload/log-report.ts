import type { SystemInfo } from '@/bridge';

export interface LogUploadInput {
  source?: string | undefined;
  account?: string | undefined;
  note?: string | undefined;
}

/** What a report says about itself; members with nothing to say are left out. */
export function describeReport(input: LogUploadInput, system: SystemInfo, now: Date): string {
  const { source = 'feedback', account, note } = input;
  const description = {
    source,
    account: account?.trim() || undefined,
    note: note?.trim() || undefined,
    system,
    uploadedAt: now.toISOString(),
  };
  return JSON.stringify(description, null, 2);
}

export function base64ToFile(text: string, fileName: string): File {
  const bytes = Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
  return new File([bytes], fileName, { type: 'application/zip' });
}
