import { CircleQuestionMarkIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import {
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@/ui/DropdownMenu';
import { ContactDialog } from '../../../ground/help/ContactDialog';
import { openHelpLink, TARVIK_HELP_LINKS } from './help-links';

export type HelpMenuFrameProps = {
  /** Takes the submenu into the menu that it belongs to. The dialogs stand beside that and outlive it. */
  children: (submenu: ReactNode) => ReactNode;
  shortcutItem?: ReactNode;
  shortcutDialog?: ReactNode;
  leadingMenuItems?: ReactNode;
  trailingMenuItems?: ReactNode;
  /** Empty until it is known. */
  appVersion: string;
  contactOpen: boolean;
  onContactOpenChange: (open: boolean) => void;
  onIssueReportOpen: () => void;
  issueReportDialog: ReactNode;
  extraDialogs?: ReactNode;
};

export function HelpMenuFrame(props: HelpMenuFrameProps) {
  const { children, appVersion, contactOpen, onContactOpenChange } = props;
  const submenu = (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <CircleQuestionMarkIcon />
        帮助
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent>
        {props.leadingMenuItems}
        <DropdownMenuItem onSelect={props.onIssueReportOpen}>问题反馈</DropdownMenuItem>
        <DropdownMenuItem onSelect={() => onContactOpenChange(true)}>联系我们</DropdownMenuItem>
        {props.shortcutItem}
        <DropdownMenuSeparator />
        <DropdownMenuItem onSelect={() => openHelpLink(TARVIK_HELP_LINKS.disclaimer)}>
          免责条款
        </DropdownMenuItem>
        <DropdownMenuItem onSelect={() => openHelpLink(TARVIK_HELP_LINKS.privacy)}>隐私政策</DropdownMenuItem>
        {props.trailingMenuItems}
        {appVersion && (
          <p className="px-2 pt-1 pb-1.5 text-2xs text-muted-foreground">{`当前版本 v${appVersion}`}</p>
        )}
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  );
  return (
    <>
      {children(submenu)}
      {props.shortcutDialog}
      <ContactDialog
        open={contactOpen}
        onOpenChange={onContactOpenChange}
        description="扫码联系我们：合作咨询可直接对接，问题反馈将优先跟进；加入用户群还能获取产品动态与实用技巧。"
        pictureSize={224}
      />
      {props.issueReportDialog}
      {props.extraDialogs}
    </>
  );
}
