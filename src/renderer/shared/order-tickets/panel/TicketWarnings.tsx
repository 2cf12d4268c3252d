/** What a ticket says before it is sent, a line for each; whatever is not the case is left out. */
export const TicketWarnings = ({ texts }: { texts: readonly (string | false | undefined)[] }) =>
  texts.map(
    (text) =>
      text && (
        <p key={text} role="status" className="w-0 min-w-full text-2xs text-warning">
          {text}
        </p>
      ),
  );
