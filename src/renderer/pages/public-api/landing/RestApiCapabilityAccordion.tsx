/*
 * Shows the families of REST data with a picture, a title and a description each. Wide containers
 * get a row of panels, in which the active one grows and reveals its description and link; narrow
 * ones get a plain list with everything open. Both are drawn from the same list of families, and
 * the active key matters to the row alone.
 */
import { useState } from 'react';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { cn } from '@/ui/cn';
import { type DataFamily, REST_API_FAMILIES } from './families';
import { InDevelopment, PagePicture } from './LandingParts';
import { docsHref, reportCta } from './landing-links';

/**
 * A family without a docs path gets the "in development" badge in place of the link. The path goes
 * into the docs address with "rest:" before it.
 */
const FamilyLink = ({ docsPath }: DataFamily) =>
  docsPath ? (
    <TarvikLink
      href={docsHref(`rest:${docsPath}`)}
      className="shrink-0 text-xs text-code-option hover:underline"
      onClick={() => reportCta('access_rest')}
    >
      查看文档 →
    </TarvikLink>
  ) : (
    <InDevelopment />
  );

/**
 * Mixes 22% of the family's colour with transparency and fades it out downwards, so the panel's
 * dark ground shows through.
 */
const tintOf = ({ headerTint }: DataFamily) =>
  `linear-gradient(color-mix(in srgb, ${headerTint} 22%, transparent), transparent)`;

/** The kinds of data side by side; the one that is pointed at is wide. */
export function RestApiCapabilityAccordion() {
  // Should be the key of a listed family, or all panels start out narrow. Nothing resets it when
  // the pointer leaves, so the last panel touched stays wide.
  const [activeKey, setActiveKey] = useState('volatility');
  // Both lists are always rendered, and the container's width decides which one is displayed. A
  // change to what a family shows has to be made in both.
  return (
    <>
      <ul className="hidden h-96 gap-2 @3xl:flex">
        {REST_API_FAMILIES.map((family) => {
          const isActive = family.key === activeKey;
          // With a basis of 0, the widths follow the grow factors alone. Were there four families,
          // the active one would get 2.4 / (2.4 + 3 × 0.92), about 47% of the row without its
          // gaps, and the others about 18% each. Focus sets the active key just as the pointer
          // does, so the link, which exists only in the active panel, can be reached by keyboard.
          return (
            <li
              key={family.key}
              // biome-ignore lint/a11y/noNoninteractiveTabindex: the focus widens a panel as the pointer does
              tabIndex={0}
              className="flex min-w-0 flex-col overflow-hidden rounded-lg border border-code-line bg-code-ground text-code-string transition-[flex-grow] duration-500 ease-out motion-reduce:transition-none"
              style={{ flexGrow: isActive ? 2.4 : 0.92, flexBasis: 0 }}
              onPointerEnter={() => setActiveKey(family.key)}
              onFocus={() => setActiveKey(family.key)}
            >
              <div className="flex min-h-24 flex-col gap-2 p-4" style={{ background: tintOf(family) }}>
                <div className="flex items-center justify-between gap-3">
                  <h3
                    className={cn(
                      isActive ? 'text-base font-bold whitespace-nowrap' : 'text-sm wrap-anywhere',
                    )}
                  >
                    {family.title}
                  </h3>
                  {isActive && <FamilyLink {...family} />}
                </div>
                <p
                  className={cn(
                    'text-xs text-code-plain transition-opacity delay-75 duration-500 motion-reduce:transition-none',
                    isActive ? 'opacity-100' : 'pointer-events-none h-0 overflow-hidden opacity-0',
                  )}
                >
                  {family.description}
                </p>
              </div>
              <PagePicture src={family.image} alt={family.imageAlt} className="min-h-0 w-full flex-1" />
            </li>
          );
        })}
      </ul>
      <ul className="flex flex-col gap-4 @3xl:hidden">
        {REST_API_FAMILIES.map((family) => (
          <li
            key={family.key}
            className="overflow-hidden rounded-lg border border-code-line bg-code-ground text-code-string"
          >
            <PagePicture src={family.image} alt={family.imageAlt} className="aspect-[16/10] w-full" />
            <div className="flex flex-col gap-2 p-4">
              <div className="flex items-center justify-between">
                <h3 className="text-base font-bold">{family.title}</h3>
                <FamilyLink {...family} />
              </div>
              <p className="text-xs text-code-plain">{family.description}</p>
            </div>
          </li>
        ))}
      </ul>
    </>
  );
}
