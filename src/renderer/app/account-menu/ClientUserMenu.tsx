import { LogOut, Settings, UserRound } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { syncTarvikPreferencePersonProperties } from '@/analytics/observability';
import { Avatar, AvatarFallback, AvatarImage } from '@/ui/Avatar';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import { useNavigation } from '../../ground/navigation/navigation';
import { SIGN_IN_PATHS } from '../../ground/navigation/paths';
import { type AuthUser, useAuthStore } from '../../ground/session/auth-store';
import { TARVIK_THEMES } from '../../ground/window/theme/themes';
import { useTarvikTheme } from '../../ground/window/theme/use-tarvik-theme';
import { useCtpTradingActions } from '../../shared/trading/provider/hooks';
import { ClientZoomControls } from '../shell/content-zoom/ClientZoomControls';
import { ClientHelpMenu } from '../shell/menus/ClientHelpMenu';
import { ClientTradingSettingsMenu } from '../shell/menus/ClientTradingSettingsMenu';
import { WaitingStopOrders } from '../shell/window-close/WaitingStopOrders';
import { ClientThemeToggle } from './ClientThemeToggle';
import { endSessions } from './end-sessions';
import { ProfileDialog } from './ProfileDialog';

interface ClientUserMenuProps {
  contentZoom: number;
  onContentZoomChange(factor: number): void;
}

function UserAvatar({ user, className }: { user: AuthUser; className: string }) {
  return (
    <Avatar className={className}>
      {user.avatar && <AvatarImage src={user.avatar} alt={user.nickname ?? '用户头像'} />}
      <AvatarFallback>
        <UserRound className="size-[55%] text-muted-foreground" />
      </AvatarFallback>
    </Avatar>
  );
}

function SettingsRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex h-8 items-center justify-between px-2">
      {label}
      {children}
    </div>
  );
}

/** The account's place in the sidebar. */
export function ClientUserMenu({ contentZoom, onContentZoomChange }: ClientUserMenuProps) {
  const user = useAuthStore((state) => state.user);
  const { theme, setTheme } = useTarvikTheme();
  const navigation = useNavigation();
  const { logout: logoutCtpSession } = useCtpTradingActions();
  const [profileOpen, setProfileOpen] = useState(false);
  if (!user) return null;

  const logout = async () => {
    await endSessions(logoutCtpSession);
    navigation.replace(SIGN_IN_PATHS.login);
  };

  return (
    <>
      <ClientTradingSettingsMenu>
        {(tradingSettings) => (
          <ClientHelpMenu>
            {(help) => (
              <DropdownMenu modal={false}>
                <DropdownMenuTrigger
                  aria-label="打开用户菜单"
                  className="flex size-10 items-center justify-center rounded-full transition-opacity hover:opacity-85"
                >
                  <UserAvatar user={user} className="size-8" />
                </DropdownMenuTrigger>
                <DropdownMenuContent side="right" align="end" sideOffset={8} className="w-60">
                  <div className="flex items-center gap-2.5 px-2 py-2">
                    <UserAvatar user={user} className="size-9" />
                    <span className="min-w-0 truncate text-sm font-semibold">
                      {user.nickname?.trim() || '未设置昵称'}
                    </span>
                  </div>
                  <DropdownMenuSeparator />
                  <DropdownMenuItem onSelect={() => setProfileOpen(true)}>
                    <Settings />
                    个人设置
                  </DropdownMenuItem>
                  {tradingSettings}
                  {help}
                  <DropdownMenuSeparator />
                  <SettingsRow label="主题">
                    <ClientThemeToggle
                      themes={TARVIK_THEMES}
                      theme={theme}
                      onThemeChange={(next) => {
                        setTheme(next);
                        syncTarvikPreferencePersonProperties({ theme: next });
                      }}
                    />
                  </SettingsRow>
                  <SettingsRow label="界面缩放">
                    <ClientZoomControls zoomFactor={contentZoom} onZoomChange={onContentZoomChange} />
                  </SettingsRow>
                  <DropdownMenuSeparator />
                  <WaitingStopOrders className="block px-2 pt-1" />
                  <DropdownMenuItem variant="destructive" onSelect={() => void logout()}>
                    <LogOut />
                    退出登录
                  </DropdownMenuItem>
                </DropdownMenuContent>
              </DropdownMenu>
            )}
          </ClientHelpMenu>
        )}
      </ClientTradingSettingsMenu>
      <ProfileDialog open={profileOpen} onOpenChange={setProfileOpen} />
    </>
  );
}
