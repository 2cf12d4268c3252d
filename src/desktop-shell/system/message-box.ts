import type { MessageBoxOptions } from '../types';
import { run, runPowerShell } from './run';

export type FullMessageBox = Required<Omit<MessageBoxOptions, 'owner'>>;

/** Shows the box with the system's own means; null when it has none. */
export async function showSystemMessageBox(box: FullMessageBox): Promise<number | null> {
  if (process.platform === 'darwin') return withMacAlert(box);
  if (process.platform === 'win32') return withPowerShell(box);
  return withZenity(box);
}

async function withZenity({ type, title, message, detail, buttons, cancelButton }: FullMessageBox) {
  const text = detail ? `${message}\n\n${detail}` : message;
  const common = [`--title=${title}`, `--text=${text}`, '--no-markup', '--width=420'];
  if (buttons.length === 1) {
    const kind = { info: '--info', question: '--info', warning: '--warning', error: '--error' }[type];
    const { status } = await run('zenity', [kind, ...common, `--ok-label=${buttons[0]}`]);
    return status < 0 || status > 1 ? null : 0;
  }
  const others = buttons.map((_, index) => index).filter((index) => index !== cancelButton);
  const [accept = 0, ...extra] = others;
  const { status, output } = await run('zenity', [
    '--question',
    ...common,
    `--ok-label=${buttons[accept]}`,
    `--cancel-label=${buttons[cancelButton]}`,
    ...extra.map((index) => `--extra-button=${buttons[index]}`),
  ]);
  if (status === 0) return accept;
  if (status !== 1) return null;
  return extra.find((index) => buttons[index] === output.trim()) ?? cancelButton;
}

async function withMacAlert(box: FullMessageBox) {
  // The texts come as an argument and never become a part of the script.
  const script = `function run([text]) {
    const { type, message, detail, buttons, defaultButton, cancelButton } = JSON.parse(text);
    const app = Application.currentApplication();
    app.includeStandardAdditions = true;
    app.activate();
    const as = { error: 'critical', warning: 'warning' }[type] || 'informational';
    const answer = app.displayAlert(message, { message: detail, as, buttons, defaultButton: defaultButton + 1 });
    const chosen = buttons.indexOf(answer.buttonReturned);
    return String(chosen < 0 ? cancelButton : chosen);
  }`;
  const { status, output } = await run('osascript', ['-l', 'JavaScript', '-e', script, JSON.stringify(box)]);
  return status === 0 ? Number(output) : null;
}

async function withPowerShell(box: FullMessageBox) {
  const script = `
    Add-Type -AssemblyName System.Windows.Forms, System.Drawing
    [Windows.Forms.Application]::EnableVisualStyles()
    $form = New-Object Windows.Forms.Form -Property @{ Text = $in.title; FormBorderStyle = 'FixedDialog'; MaximizeBox = $false; MinimizeBox = $false; StartPosition = 'CenterScreen'; TopMost = $true; AutoSize = $true; AutoSizeMode = 'GrowAndShrink'; Padding = 12 }
    $column = New-Object Windows.Forms.FlowLayoutPanel -Property @{ FlowDirection = 'TopDown'; AutoSize = $true; WrapContents = $false }
    foreach ($text in @($in.message, $in.detail)) { if ($text) { $column.Controls.Add((New-Object Windows.Forms.Label -Property @{ Text = $text; AutoSize = $true; UseMnemonic = $false; MaximumSize = (New-Object Drawing.Size 520, 0); Margin = 8 })) } }
    $row = New-Object Windows.Forms.FlowLayoutPanel -Property @{ AutoSize = $true }
    $form.Tag = $in.cancelButton
    for ($i = 0; $i -lt $in.buttons.Count; $i++) {
      $button = New-Object Windows.Forms.Button -Property @{ Text = $in.buttons[$i]; Tag = $i; AutoSize = $true; Margin = 8 }
      $button.Add_Click({ param($sender) $form.Tag = $sender.Tag; $form.Close() })
      $row.Controls.Add($button)
      if ($i -eq $in.defaultButton) { $form.AcceptButton = $button }
    }
    $column.Controls.Add($row); $form.Controls.Add($column)
    [void]$form.ShowDialog()
    $form.Tag`;
  const { status, output } = await runPowerShell(script, box);
  return status === 0 && output.trim() !== '' ? Number(output.trim()) : null;
}
