/** Windows choose the names of their owners; two windows may choose the same. */
export function ownerKey(senderId: number, ownerId: string): string {
  return `${senderId}:${ownerId}`;
}

export function isOwnedBy(key: string, senderId: number): boolean {
  return key.startsWith(`${senderId}:`);
}
