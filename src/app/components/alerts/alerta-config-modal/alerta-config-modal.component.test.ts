/*
 * Drives the rendered dialog as a user would, and checks what reaches its `save` callback and its
 * `close` output. `open` builds an alert that already has an answer, and returns functions that
 * share one rendered dialog. Entries go into a copy of that alert, so the cases can compare the
 * original with `previousAnswer` after a refused save or a cancellation.
 */
import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { render, tap, texts, typeInto } from '../../../../testing/screen';
import { Alerta } from '../../../models/alert';
import { AccountDataService } from '../../../services/data/account-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { AlertaConfigModalComponent } from './alerta-config-modal.component';

describe('Alert answer dialog', () => {
  const org = useOrg();
  const previousAnswer = {
    Velmo_fld_seleccionarRespuesta__c: '18',
    Velmo_fld_comentariosRespuesta__c: 'Abre en mayo',
  };

  function open(save = vi.fn().mockResolvedValue(true)) {
    // Both flags are set, so that an answer and a comment can be required. Type 82 itself demands
    // no comment; only the chosen answer can.
    const alerta = new Alerta({
      Id: 'a1',
      Velmo_fld_tipo__c: '82',
      Velmo_fld_gestAlertaSelecResp__c: true,
      Velmo_fld_comentRespuesta__c: true,
      ...previousAnswer,
    });
    const values = ['18', '20'].map((value) => ({ value, label: `R${value}`, validFor: null }));
    const close = vi.fn();
    const modal = render(AlertaConfigModalComponent, { alerta, values, save }, { close });
    const screen = modal.nativeElement as HTMLElement;
    return {
      alerta,
      close,
      save,
      screen,
      draw: () => modal.detectChanges(),
      markedFields: () => texts(screen, '[data-refusal] label'),
      async choose(value: string) {
        // Replaces the popover with one that returns the value at once. Each call overwrites the
        // previous replacement, so a test can choose several answers in turn.
        Object.assign(TestBed.inject(NotificationsService), {
          openPopover: () => Promise.resolve({ value }),
        });
        screen.querySelector<HTMLElement>('button.select')!.click();
        await modal.whenStable();
        modal.detectChanges();
      },
    };
  }

  it('marks the comment field if a required comment is missing, and keeps the input until the org accepts the answer', async () => {
    const save = vi.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    const form = open(save);
    typeInto(form.screen, '');
    await form.choose('20');
    // The answer 20 makes the empty comment mandatory, but the field is marked only when the user
    // tries to save.
    expect(form.markedFields()).toEqual([]);
    tap(form.screen, 'Guardar');
    await org.waitForMessages('Deben cumplimentarse los campos obligatorios: Comentario');
    form.draw();
    expect(form.markedFields()).toEqual(['Comentario (*)']);
    // The answer with the code 18 needs no comment.
    await form.choose('18');
    expect(form.markedFields()).toEqual([]);
    expect(texts(form.screen, 'label')).toContain('Comentario');
    await form.choose('20');
    expect(form.save).not.toHaveBeenCalled();
    typeInto(form.screen, 'Ya tiene proveedor');

    // `guardar` runs inside `once`, so a repeated tap during a pending save must not call the
    // callback again.
    tap(form.screen, 'Guardar', 2);
    await vi.waitFor(() => expect(save).toHaveBeenCalledOnce());
    // Lets the steps after the refused save run. Without this pause, the next check could pass
    // merely because the dialog had not had time to close.
    await new Promise((resolve) => setTimeout(resolve));
    expect(form.close).not.toHaveBeenCalled();
    expect(form.screen.querySelector('input')!.value).toBe('Ya tiene proveedor');
    // The alert keeps its previous answer until the org has accepted the new one.
    expect(form.alerta).toMatchObject(previousAnswer);

    tap(form.screen, 'Guardar');
    await vi.waitFor(() => expect(form.close).toHaveBeenCalled());
    expect(save).toHaveBeenLastCalledWith(
      expect.objectContaining({
        Velmo_fld_seleccionarRespuesta__c: '20',
        Velmo_fld_comentariosRespuesta__c: 'Ya tiene proveedor',
      }),
    );
  });

  it('names the point of sale below the title, even if it is not assigned to the user', () => {
    const subjectOf = (alerta: object) => {
      const modal = render(AlertaConfigModalComponent, { alerta: new Alerta({ ...alerta }) });
      return texts(modal, '.subject');
    };
    // The ID `sol` is found among these accounts. Bar Luna is not one of them, so its name has to
    // come from the alert itself.
    TestBed.inject(AccountDataService).set([{ Id: 'sol', Name: 'Bar Sol' }]);
    expect(subjectOf({ Velmo_fld_pdv__c: 'sol' })).toEqual(['Bar Sol']);
    expect(subjectOf({ Velmo_fld_puntoDeVenta__c: 'Bar Luna' })).toEqual(['Bar Luna']);
  });

  it('sends nothing and leaves the alert unchanged if the user closes the dialog with "Atrás"', () => {
    const form = open();
    typeInto(form.screen, 'Ya no abre');
    tap(form.screen, 'Atrás');
    expect(form.save).not.toHaveBeenCalled();
    // The dialog hands back the original alert, not the draft with the typed comment.
    expect(form.close).toHaveBeenCalledWith({ alerta: form.alerta, canceled: true });
    expect(form.alerta).toMatchObject(previousAnswer);
  });
});
