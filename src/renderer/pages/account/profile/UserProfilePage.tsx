import { useState } from 'react';
import { SidebarNavigation } from '@/components/navigation/SidebarNavigation';
import { Tabs, TabsList, TabsTrigger } from '@/ui/Tabs';
import { useAuthStore } from '../../../ground/session/auth-store';
import { DeleteAccountModal } from '../deletion/DeleteAccountModal';
import { PasswordDialog } from './PasswordDialog';
import { PCProfileForm } from './PCProfileForm';
import { SecurityAndAccountContent } from './SecurityAndAccountContent';
import { usePasswordChange } from './use-password-change';
import { useProfile } from './use-profile';

export const navItems = [
  { id: 'profile', icon: 'lucide:user', title: '基本信息', description: '更新个人信息' },
  { id: 'security', icon: 'lucide:shield', title: '安全与账户', description: '密码安全和账户管理' },
] as const;

interface UserProfilePageProps {
  /** Reads the signed-in user anew, so that the rest of the window shows the change. */
  refreshAuthUser(): Promise<void>;
  /** Ends the session of an account that no longer exists. */
  onLogout(): Promise<void>;
}

/** The personal settings of the signed-in account, in two sections: a list beside them, or tabs where it is narrow. */
export function UserProfilePage({ refreshAuthUser, onLogout }: UserProfilePageProps) {
  const user = useAuthStore((state) => state.user);
  const [activeNav, setActiveNav] = useState<string>('profile');
  const [deleteAccountOpen, setDeleteAccountOpen] = useState(false);
  const profile = useProfile(refreshAuthUser);
  const password = usePasswordChange();
  if (!user) return null;

  return (
    <div className="@container h-full">
      <div className="flex h-full min-h-0 @max-[640px]:flex-col">
        <SidebarNavigation
          className="w-55 shrink-0 border-r border-border @max-[640px]:hidden"
          title="设置选项"
          showTitle={false}
          items={navItems}
          activeId={activeNav}
          onItemClick={setActiveNav}
        />
        <Tabs value={activeNav} onValueChange={setActiveNav} className="@min-[640px]:hidden">
          <TabsList className="h-10 px-4">
            {navItems.map(({ id, title }) => (
              <TabsTrigger key={id} value={id}>
                {title}
              </TabsTrigger>
            ))}
          </TabsList>
        </Tabs>
        <div className="min-h-0 min-w-0 flex-1 overflow-y-auto p-5">
          {activeNav === 'profile' ? (
            <PCProfileForm profile={profile} />
          ) : (
            <SecurityAndAccountContent
              currentPhone={user.phone}
              refreshAuthUser={refreshAuthUser}
              onChangePassword={() => password.setOpen(true)}
              onDeleteAccount={() => setDeleteAccountOpen(true)}
            />
          )}
        </div>
      </div>
      <PasswordDialog
        open={password.open}
        onOpenChange={password.setOpen}
        passwordData={password.passwordData}
        passwordLoading={password.loading}
        passwordError={password.error}
        onPasswordDataChange={password.change}
        onPasswordChange={password.submit}
      />
      <DeleteAccountModal
        isOpen={deleteAccountOpen}
        onClose={() => setDeleteAccountOpen(false)}
        userPhone={user.phone ?? ''}
        onLogout={onLogout}
      />
    </div>
  );
}
