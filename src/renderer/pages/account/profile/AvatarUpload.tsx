import { Camera } from 'lucide-react';
import { useRef } from 'react';
import { Avatar, AvatarFallback, AvatarImage } from '@/ui/Avatar';
import { Spinner } from '@/ui/Spinner';

interface AvatarUploadProps {
  avatar: string;
  nickname: string;
  uploading: boolean;
  onChoose(file: File | undefined): void;
}

export function AvatarUpload({ avatar, nickname, uploading, onChoose }: AvatarUploadProps) {
  const chooser = useRef<HTMLInputElement>(null);
  // Taken apart into characters: half an emoji would read as a question mark.
  const [initial = 'U'] = nickname.trim();
  return (
    <div className="flex items-center gap-5 @max-[640px]:flex-col @max-[640px]:gap-3 @max-[640px]:text-center">
      <div className="relative">
        <Avatar className={uploading ? 'size-24 ring-2 ring-primary' : 'size-24'}>
          {avatar && <AvatarImage src={avatar} alt="头像" />}
          <AvatarFallback delayMs={avatar ? 500 : 0} className="text-2xl">
            {initial.toUpperCase()}
          </AvatarFallback>
        </Avatar>
        {uploading && (
          <span className="absolute inset-0 flex items-center justify-center rounded-full bg-overlay text-on-fill backdrop-blur-xs">
            <Spinner className="size-6" />
          </span>
        )}
        <button
          type="button"
          aria-label="更换头像"
          disabled={uploading}
          onClick={() => chooser.current?.click()}
          className="absolute -right-1 -bottom-1 flex size-9 items-center justify-center rounded-full border-2 border-card bg-primary text-primary-foreground transition-opacity hover:opacity-90 disabled:opacity-50"
        >
          {uploading ? <Spinner /> : <Camera className="size-4" />}
        </button>
        <input
          ref={chooser}
          type="file"
          accept="image/*"
          className="hidden"
          onChange={(event) => {
            onChoose(event.target.files?.[0]);
            // Or choosing the same file again would be no change.
            event.target.value = '';
          }}
        />
      </div>
      <div className="grid gap-1">
        <p className="text-sm font-semibold">更换头像</p>
        <p className="text-muted-foreground">支持 JPG、PNG 格式，文件大小不超过 5MB</p>
      </div>
    </div>
  );
}
