import { useEffect, useState } from 'react';

interface AvatarChoice {
  file: File;
  preview: string;
}

/** A chosen picture that has not been uploaded yet, with an address under which it can be shown already. */
export function useAvatarChoice() {
  const [choice, setChoice] = useState<AvatarChoice | null>(null);
  useEffect(() => {
    if (choice) return () => URL.revokeObjectURL(choice.preview);
  }, [choice]);
  return {
    choice,
    choose: (file: File) => setChoice({ file, preview: URL.createObjectURL(file) }),
    /** One that was chosen since stays. */
    discard: (used: AvatarChoice | null) => setChoice((latest) => (latest === used ? null : latest)),
  };
}
