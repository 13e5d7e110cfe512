import { render, texts } from '../../../../testing/screen';
import { InfoExtraModalComponent } from './info-extra-modal.component';

it.each([
  ['04', '12', ['ABRIL', 'DICIEMBRE']],
  ['', '13', ['', '']],
])(
  'Info dialog for free products shows the months "%s" and "%s" as %o',
  (mesTras, mesLiq, names) => {
    const modal = render(InfoExtraModalComponent, { mesTras, mesLiq });
    expect(texts(modal, 'dd')).toEqual(names);
  },
);
