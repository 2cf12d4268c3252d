import { addCollection, Icon, type IconProps } from '@iconify/react/offline';
import data from './icon-data.json';
import { ICON_COUNTERPARTS } from './icon-names';

addCollection(data);

type IconifyIconProps = Omit<IconProps, 'icon'> & { icon: string };

/** Draws a named icon, such as "lucide:lock", 24 px square unless told otherwise. */
export function IconifyIcon({ icon, width = 24, height = 24, ...props }: IconifyIconProps) {
  return <Icon icon={ICON_COUNTERPARTS[icon] ?? icon} width={width} height={height} {...props} />;
}
