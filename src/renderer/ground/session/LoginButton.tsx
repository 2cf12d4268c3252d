import { UserRound } from 'lucide-react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { useNavigation, usePathname } from '../navigation/navigation';
import { SIGN_IN_PATHS } from '../navigation/paths';

/** Leads a signed-out user from a page to the login. */
export function LoginButton({ className }: { className?: string }) {
  const navigation = useNavigation();
  const pathname = usePathname();
  return (
    <Button
      size="xs"
      className={cn('rounded-full', className)}
      onClick={() => navigation.push(`${SIGN_IN_PATHS.login}?returnTo=${encodeURIComponent(pathname)}`)}
    >
      <UserRound />
      登录
    </Button>
  );
}
